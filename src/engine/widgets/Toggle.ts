import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import type { Node } from '../Node.ts';
import { named } from '../registry.ts';
import { Signal } from '../Signal.ts';
import { listenTouch } from '../touch/listenTouch.ts';

/** On or off. A tap changes it, code may too; both are told, unless code asks for silence. */
@named('Toggle')
export class Toggle extends Component {
  /** Told when a finger has changed one. */
  static readonly tapped = new Signal<[toggle: Toggle]>();
  readonly changed = new Signal<[on: boolean, toggle: Toggle]>();
  /** Address of what is heard when it is tapped. */
  sound = '';
  interactable = true;
  /** Shown while it is on. */
  mark: Node | null = null;
  /** Shown while it is off. */
  offMark: Node | null = null;
  /** Asked before a change; the group of the toggle keeps one on this way. */
  allows: (toggle: Toggle, on: boolean) => boolean = () => true;
  private checked = false;
  private deaf: Stop = () => {};

  get isChecked(): boolean {
    return this.checked;
  }

  set isChecked(on: boolean) {
    if (this.checked === on || !this.allows(this, on)) return;
    this.setSilently(on);
    this.changed.emit(on, this);
  }

  setSilently(on: boolean): void {
    this.checked = on;
    this.show();
  }

  /** What a finger does. */
  tap(): void {
    if (!this.interactable) return;
    const before = this.checked;
    this.isChecked = !before;
    if (this.checked !== before) Toggle.tapped.emit(this);
  }

  override settings(): Record<string, unknown> {
    return { ...super.settings(), isChecked: this.checked };
  }

  override onLoad(): void {
    this.show();
  }

  override onEnable(): void {
    this.deaf = listenTouch(this.node, { end: () => this.tap() });
  }

  override onDisable(): void {
    this.deaf();
  }

  private show(): void {
    if (this.mark) this.mark.active = this.checked;
    if (this.offMark) this.offMark.active = !this.checked;
  }
}
