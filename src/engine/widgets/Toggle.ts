import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { Signal } from '../Signal.ts';
import { listenTouch } from '../touch/listenTouch.ts';

/**
 * A switch that is on or off. A tap by the player or setting `isChecked` changes it and emits `changed`. `setSilently`
 * changes it without emitting anything.
 */
@registerClass('Toggle')
export class Toggle extends Component {
  /** Emitted when the player has changed any toggle with a tap. */
  static readonly tapped = new Signal<[toggle: Toggle]>();
  readonly changed = new Signal<[on: boolean, toggle: Toggle]>();
  /** Address of the sound that a tap plays. */
  sound = '';
  interactable = true;
  /** Node that is shown while the toggle is on. */
  mark: Node | null = null;
  /** Node that is shown while the toggle is off. */
  offMark: Node | null = null;
  /** Called before a change; returning false prevents it. The toggle's group uses this to keep one toggle on. */
  canChange: (toggle: Toggle, on: boolean) => boolean = () => true;
  private checked = false;
  private stopListening: Stop = () => {};

  get isChecked(): boolean {
    return this.checked;
  }

  set isChecked(on: boolean) {
    if (this.checked === on || !this.canChange(this, on)) return;
    this.setSilently(on);
    this.changed.emit(on, this);
  }

  setSilently(on: boolean): void {
    this.checked = on;
    this.show();
  }

  /** Does the same as a tap by the player. */
  tap(): void {
    if (!this.interactable) return;
    const wasChecked = this.checked;
    this.isChecked = !wasChecked;
    if (this.checked !== wasChecked) Toggle.tapped.emit(this);
  }

  override copiedFields(): Record<string, unknown> {
    return { ...super.copiedFields(), isChecked: this.checked };
  }

  override onLoad(): void {
    this.show();
  }

  override onEnable(): void {
    this.stopListening = listenTouch(this.node, { end: () => this.tap() });
  }

  override onDisable(): void {
    this.stopListening();
  }

  private show(): void {
    if (this.mark) this.mark.active = this.checked;
    if (this.offMark) this.offMark.active = !this.checked;
  }
}
