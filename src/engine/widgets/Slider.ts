import type { Stop } from '../clock.ts';
import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { Signal } from '../Signal.ts';
import { listenTouch } from '../touch/listenTouch.ts';
import type { Touch } from '../touch/Touch.ts';
import { Measure } from './Measure.ts';
import { ProgressBar } from './ProgressBar.ts';
import { transformOf } from './UITransform.ts';

/** A slider with a handle, from 0 at the left to 1 at the right. */
@registerClass('Slider')
export class Slider extends Measure {
  /** Emitted while the player moves the handle. */
  readonly slid = new Signal<[progress: number]>();
  handle: Node | null = null;
  private stopListening: Stop = () => {};

  override onEnable(): void {
    const onSlide = (touch: Touch) => {
      // Otherwise, a list around the slider would scroll.
      touch.capture(this.node);
      const { x, width } = transformOf(this.node).box;
      this.progress = (touch.in(this.node).x - x) / width;
      this.slid.emit(this.progress);
    };
    this.stopListening = listenTouch(this.node, { start: onSlide, move: onSlide });
  }

  override onDisable(): void {
    this.stopListening();
  }

  /** Moves the handle and fills the bar to match the progress. */
  protected show(): void {
    const { x, width } = transformOf(this.node).box;
    if (this.handle) this.handle.x = x + width * this.progress;
    const bar = this.node.component(ProgressBar);
    if (bar) bar.progress = this.progress;
  }
}
