import type { Node } from '../Node.ts';
import { named } from '../registry.ts';
import { Measure } from './Measure.ts';
import { Sprite } from './Sprite.ts';
import { sizeOf } from './UITransform.ts';

/** Shows 0 to 1 by the length of its bar, or by the filled part of a bar's picture. */
@named('ProgressBar')
export class ProgressBar extends Measure {
  bar: Node | null = null;
  /** Of the full bar; the node's own width, unless given. */
  totalLength = 0;

  override onResize(): void {
    this.show();
  }

  protected show(): void {
    if (!this.bar) return;
    const sprite = this.bar.component(Sprite);
    if (sprite?.kind === 'bar' || sprite?.kind === 'round') {
      sprite.fill = this.progress;
      return;
    }
    const size = sizeOf(this.bar);
    const length = this.totalLength || sizeOf(this.node).width;
    // Shorter than its round ends it would be a blot.
    this.bar.active = this.progress > 0;
    size.width = Math.max(size.height, length * this.progress);
  }
}
