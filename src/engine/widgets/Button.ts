import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { listenTouch } from '../touch/listenTouch.ts';
import { type Tween, tween } from '../tween.ts';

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
      start: () => this.press(true),
      end: () => this.press(false),
      cancel: () => this.press(false),
    });
  }

  override onDisable(): void {
    this.stopListening();
    this.press(false, 0);
  }

  private press(isDown: boolean, seconds = isDown ? 0.08 : 0.12): void {
    const target = this.target ?? this.node;
    const hasReaction = isDown ? this.interactable : !!this.restingLook;
    if (!hasReaction) return;

    // If the button is pressed again while it is springing back, the values from before the first press still count.
    this.restingLook ??= { scaleX: target.scaleX, scaleY: target.scaleY, tint: target.tint };
    const { scaleX, scaleY, tint } = this.restingLook;
    const pressScale = isDown ? PRESSED_SCALE : 1;

    // Stops only this animation; all others on the button go on.
    this.movement?.stop();
    target.tint = isDown ? darken(tint) : tint;
    this.movement = tween(target)
      .to(
        seconds,
        { scaleX: scaleX * pressScale, scaleY: scaleY * pressScale },
        { ease: isDown ? 'linear' : 'backOut' },
      )
      .call(() => {
        if (!isDown) this.restingLook = null;
      })
      .start();
  }
}

/** Reduces each channel of a "#rrggbb" color by a quarter. */
function darken(colour: string): string {
  const channels = [1, 3, 5].map((offset) => Math.round(Number.parseInt(colour.slice(offset, offset + 2), 16) * 0.75));
  return `#${channels.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`;
}
