import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import { registerClass } from '../registry.ts';
import { Signal } from '../Signal.ts';
import { Toggle } from './Toggle.ts';

/** A group of the toggles among its children. Only one can be on at a time, unless `allowsMultiple` is set. */
@registerClass('ToggleContainer')
export class ToggleContainer extends Component {
  /** Emitted for each toggle that is switched on. */
  readonly chosen = new Signal<[toggle: Toggle, index: number]>();
  /** Whether a tap may switch off the only toggle that is on. */
  allowsNone = false;
  allowsMultiple = false;
  private readonly stops = new Map<Toggle, Stop>();

  get toggles(): Toggle[] {
    return this.node.children.flatMap((child) => child.component(Toggle) ?? []);
  }

  /** Index of the first toggle that is on, or -1 if there is none. */
  get current(): number {
    return this.toggles.findIndex((toggle) => toggle.isChecked);
  }

  override onLoad(): void {
    this.refresh();
  }

  /** Adds the toggles that were created since the last call. */
  refresh(): void {
    for (const toggle of this.toggles) {
      if (this.stops.has(toggle)) continue;

      toggle.canChange = (changedToggle, on) => on || this.canSwitchOff(changedToggle);
      const stop = toggle.changed.on((on) => {
        if (on) this.choose(toggle);
      });
      this.stops.set(toggle, stop);
    }
  }

  /** Whether a toggle may be switched off. Usually one toggle of the group has to stay on. */
  private canSwitchOff(toggle: Toggle): boolean {
    if (this.allowsNone || this.allowsMultiple) return true;
    return this.toggles.some((other) => other !== toggle && other.isChecked);
  }

  /** Switches on only the toggle at this index, or none for -1, without emitting `chosen` or `changed`. */
  chooseSilently(index: number): void {
    for (const [toggleIndex, toggle] of this.toggles.entries()) toggle.setSilently(toggleIndex === index);
  }

  override onDestroy(): void {
    for (const stop of this.stops.values()) stop();
  }

  /** Called when a toggle was switched on. Switches off all others, unless several may be on. */
  private choose(toggle: Toggle): void {
    if (!this.allowsMultiple) {
      for (const other of this.toggles) {
        if (other !== toggle) other.isChecked = false;
      }
    }

    this.chosen.emit(toggle, this.toggles.indexOf(toggle));
  }
}
