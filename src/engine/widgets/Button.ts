import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { listenTouch } from '../touch/listenTouch.ts';
import { type Tween, tween } from '../tween.ts';
import { usualScales } from './Layout.ts';

const PRESSED_SCALE = 0.95;

/**
 * Shrinks and darkens while pressed. A `UIEventListener` on the same node defines what a click does and how it sounds.
 */
@registerClass('Button')
export class Button extends Component {
  /** If false, the button shows no reaction. Its listeners still receive the click and have to refuse it themselves. */
  interactable = true;
  /** The node that shrinks; the button's own node by default. */
  target: Node | null = null;
  /** How the target looks when it isn't pressed. Only set from a press until the target has sprung back. */
  private restingLook: { scaleX: number; scaleY: number; tint: string } | null = null;
  private movement: Tween<Node> | null = null;
  private stopListening: Stop = () => {};

  override onEnable(): void {
    this.stopListening = listenTouch(this.node, {
      start: () => this.press(),
      end: () => this.springBack(0.12),
      cancel: () => this.springBack(0.12),
    });
  }

  override onDisable(): void {
    this.stopListening();
    this.springBack(0);
  }

  /** Shows that the button is pressed: darkens it and lets it shrink. */
  private press(): void {
    if (!this.interactable) return;

    const target = this.target ?? this.node;
    // If the button is pressed again while it is springing back, the values from before the first press still count.
    this.restingLook ??= { scaleX: target.scaleX, scaleY: target.scaleY, tint: target.tint };
    const { scaleX, scaleY, tint } = this.restingLook;
    usualScales.set(target, this.restingLook);
    target.tint = darken(tint);

    // Stops only this animation; all others on the button go on.
    this.movement?.stop();
    const goals = { scaleX: scaleX * PRESSED_SCALE, scaleY: scaleY * PRESSED_SCALE };
    this.movement = tween(target).to(0.08, goals).start();
  }

  /** Gives a pressed button its old color, and its old size over some seconds. */
  private springBack(seconds: number): void {
    if (!this.restingLook) return;

    const target = this.target ?? this.node;
    const { scaleX, scaleY, tint } = this.restingLook;
    target.tint = tint;

    this.movement?.stop();
    this.movement = tween(target)
      .to(seconds, { scaleX, scaleY }, { ease: 'backOut' })
      .call(() => {
        this.restingLook = null;
        usualScales.delete(target);
      })
      .start();
  }
}

/** Reduces each channel of a "#rrggbb" color by a quarter. */
function darken(colour: string): string {
  // Where red, green and blue begin in the text.
  const channels = [1, 3, 5].map((offset) => {
    const value = Number.parseInt(colour.slice(offset, offset + 2), 16);
    return Math.round(value * 0.75)
      .toString(16)
      .padStart(2, '0');
  });

  return `#${channels.join('')}`;
}
