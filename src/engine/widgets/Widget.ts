import { app } from '../app.ts';
import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import { named } from '../registry.ts';
import { sizeOf } from './UITransform.ts';

/** Keeps distances to the edges of the parent; two opposite ones stretch the node. */
@named('Widget')
export class Widget extends Component {
  left: number | null = null;
  right: number | null = null;
  top: number | null = null;
  bottom: number | null = null;
  private deaf: Stop = () => {};

  override onEnable(): void {
    this.align();
    this.deaf = app.resized.on(() => this.align());
  }

  override onDisable(): void {
    this.deaf();
  }

  align(): void {
    const { parent } = this.node;
    if (!parent) return;
    const outer = sizeOf(parent).box;
    const size = sizeOf(this.node);
    const { left, right, top, bottom } = this;
    if (left !== null && right !== null) size.width = outer.width - left - right;
    if (top !== null && bottom !== null) size.height = outer.height - top - bottom;
    const { width, height, anchorX, anchorY } = size;
    if (left !== null) this.node.x = outer.x + left + width * anchorX;
    else if (right !== null) this.node.x = outer.x + outer.width - right - width * (1 - anchorX);
    if (bottom !== null) this.node.y = outer.y + bottom + height * anchorY;
    else if (top !== null) this.node.y = outer.y + outer.height - top - height * (1 - anchorY);
  }
}
