import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import type { Node } from '../Node.ts';
import { named } from '../registry.ts';
import { Signal } from '../Signal.ts';
import { listenTouch } from '../touch/listenTouch.ts';
import { stopTweens, tween } from '../tween.ts';

const PRESSED = 0.95;
const DARK = '#bfbfbf';

/** Gives way under the finger. What a click does is heard through `clicked`. */
@named('Button')
export class Button extends Component {
  readonly clicked = new Signal();
  /** A button that can't be pressed stays still and silent. */
  interactable = true;
  /** What moves; the node itself, unless given. */
  target: Node | null = null;
  private size: number | null = null;
  private deaf: Stop = () => {};

  override onEnable(): void {
    this.deaf = listenTouch(this.node, {
      start: () => this.press(true),
      end: () => {
        this.press(false);
        if (this.interactable) this.clicked.emit();
      },
      cancel: () => this.press(false),
    });
  }

  override onDisable(): void {
    this.deaf();
    this.press(false, 0);
  }

  private press(down: boolean, seconds = down ? 0.08 : 0.12): void {
    const target = this.target ?? this.node;
    if (down ? !this.interactable : this.size === null) return;
    // Pressed again while it still springs back: the size at rest is the one it goes to.
    this.size ??= target.scaleX;
    const scale = this.size * (down ? PRESSED : 1);
    stopTweens(target);
    target.tint = down ? DARK : '#ffffff';
    const rest = () => {
      if (!down) this.size = null;
    };
    tween(target)
      .to(seconds, { scaleX: scale, scaleY: scale }, { ease: down ? 'linear' : 'backOut' })
      .call(rest)
      .start();
  }
}
