import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { Measure } from './Measure.ts';
import { Sprite } from './Sprite.ts';
import { transformOf } from './UITransform.ts';

/** Shows its progress by the length of its bar, or by how much of the bar's picture is filled. */
@registerClass('ProgressBar')
export class ProgressBar extends Measure {
  bar: Node | null = null;
  /** Length of the full bar; 0 uses the width of the node. */
  totalLength = 0;

  override onResize(): void {
    this.show();
  }

  /** Makes the bar match the progress. */
  protected show(): void {
    if (!this.bar) return;

    // These sprites can show a part of their picture themselves. All others are made shorter.
    const sprite = this.bar.component(Sprite);
    if (sprite?.kind === 'bar' || sprite?.kind === 'round') {
      sprite.fill = this.progress;
      return;
    }

    const size = transformOf(this.bar);
    const length = this.totalLength || transformOf(this.node).width;

    // A bar that is shorter than its height would lose its round ends, so it never gets shorter than that. An empty bar
    // is hidden.
    this.bar.active = this.progress > 0;
    size.width = Math.max(size.height, length * this.progress);
  }
}
