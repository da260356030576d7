import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import type { Node } from '../Node.ts';
import { named } from '../registry.ts';
import { listenTouch } from '../touch/listenTouch.ts';
import { type Tween, tween } from '../tween.ts';

const PRESSED = 0.95;

/** Gives way under the finger. What a click does, and how it sounds, says a `UIEventListener` beside it. */
@named('Button')
export class Button extends Component {
  /** One that can't be pressed stays still; who listens to it has to refuse the click himself. */
  interactable = true;
  /** What moves; the node itself, unless given. */
  target: Node | null = null;
  /** How the target looks when nobody presses it; only known from a press until it has sprung back. */
  private rest: { scaleX: number; scaleY: number; tint: string } | null = null;
  private movement: Tween<Node> | null = null;
  private deaf: Stop = () => {};

  override onEnable(): void {
    this.deaf = listenTouch(this.node, {
      start: () => this.press(true),
      end: () => this.press(false),
      cancel: () => this.press(false),
    });
  }

  override onDisable(): void {
    this.deaf();
    this.press(false, 0);
  }

  private press(down: boolean, seconds = down ? 0.08 : 0.12): void {
    const target = this.target ?? this.node;
    if (down ? !this.interactable : !this.rest) return;
    // Pressed again while it still springs back: it was at rest before the first press.
    this.rest ??= { scaleX: target.scaleX, scaleY: target.scaleY, tint: target.tint };
    const { scaleX, scaleY, tint } = this.rest;
    const size = down ? PRESSED : 1;
    // Only its own movement: whatever else moves the button goes on.
    this.movement?.stop();
    target.tint = down ? darker(tint) : tint;
    this.movement = tween(target)
      .to(seconds, { scaleX: scaleX * size, scaleY: scaleY * size }, { ease: down ? 'linear' : 'backOut' })
      .call(() => {
        if (!down) this.rest = null;
      })
      .start();
  }
}

/** A quarter less of each part of "#rrggbb". */
function darker(colour: string): string {
  const parts = [1, 3, 5].map((at) => Math.round(Number.parseInt(colour.slice(at, at + 2), 16) * 0.75));
  return `#${parts.map((part) => part.toString(16).padStart(2, '0')).join('')}`;
}
