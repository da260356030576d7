import { Component } from '../Component.ts';
import { clamp } from '../math.ts';
import type { Node } from '../Node.ts';
import { named } from '../registry.ts';
import { Sprite } from './Sprite.ts';
import { sizeOf } from './UITransform.ts';

/** Shows 0 to 1 by the length of its bar, or by the filled part of a bar's picture. */
@named('ProgressBar')
export class ProgressBar extends Component {
  bar: Node | null = null;
  /** Of the full bar; the node's own width, unless given. */
  totalLength = 0;
  private part = 0;

  get progress(): number {
    return this.part;
  }

  set progress(part: number) {
    this.part = clamp(part || 0, 0, 1);
    this.show();
  }

  override settings(): Record<string, unknown> {
    return { ...super.settings(), progress: this.part };
  }

  override onLoad(): void {
    this.show();
  }

  override onResize(): void {
    this.show();
  }

  private show(): void {
    if (!this.bar) return;
    const sprite = this.bar.component(Sprite);
    if (sprite?.kind === 'bar' || sprite?.kind === 'round') {
      sprite.fill = this.part;
      return;
    }
    const size = sizeOf(this.bar);
    const length = this.totalLength || sizeOf(this.node).width;
    // Shorter than its round ends it would be a blot.
    this.bar.active = this.part > 0;
    size.width = Math.max(size.height, length * this.part);
  }
}
