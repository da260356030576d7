import { app } from '../app.ts';
import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { Button } from './Button.ts';
import { ScreenFitted } from './ScreenFitted.ts';
import { transformOf } from './UITransform.ts';

/**
 * Keeps its node at fixed distances from the edges of the parent; two opposite distances stretch the node. If the
 * parent is as wide as the screen, the width of a notch is added to the left and right distances. This doesn't apply to
 * negative distances, or to nodes that are as wide as the parent themselves, such as backgrounds.
 */
@registerClass('Widget')
export class Widget extends ScreenFitted {
  left: number | null = null;
  right: number | null = null;
  top: number | null = null;
  bottom: number | null = null;
  /**
   * How far the node is moved to the right of the position that these distances define, or to the left if negative. For
   * panels that slide off the screen.
   */
  shiftX = 0;

  /** Moves and resizes the node so that it has the given distances from the parent's edges. */
  align(): void {
    const { parent } = this.node;
    if (!parent) return;

    const mustAvoidNotch = !this.isWide && isScreenWide(parent);
    const notch = mustAvoidNotch ? app.notch : { left: 0, right: 0 };
    const left = addNotch(this.left, notch.left);
    const right = addNotch(this.right, notch.right);
    const { top, bottom } = this;

    // Two opposite distances determine the size.
    const parentBox = transformOf(parent).box;
    const parentRight = parentBox.x + parentBox.width;
    const parentTop = parentBox.y + parentBox.height;
    const size = transformOf(this.node);
    if (left !== null && right !== null) size.width = parentBox.width - left - right;
    if (top !== null && bottom !== null) size.height = parentBox.height - top - bottom;

    // The position is that of the node's anchor, which is 0 0 at its lower left and 1 1 at its upper right.
    const { width, height, anchorX, anchorY } = size;
    if (left !== null) this.node.x = parentBox.x + left + width * anchorX + this.shiftX;
    else if (right !== null) this.node.x = parentRight - right - width * (1 - anchorX) + this.shiftX;

    if (bottom !== null) this.node.y = parentBox.y + bottom + height * anchorY;
    else if (top !== null) this.node.y = parentTop - top - height * (1 - anchorY);

    const isAtRight = left === null && right !== null;
    if (isAtRight && this.isInCorner) this.leaveCorner(parent, mustAvoidNotch && right >= 0);
  }

  /**
   * Moves the node to the left, because the platform's own button is in the corner. All nodes at the same edge move by
   * the same distance, so that they stay side by side.
   */
  private leaveCorner(parent: Node, isAtScreenEdge: boolean): void {
    if (isAtScreenEdge) {
      this.node.x -= app.corner.width;
    } else if (this.node.component(Button)) {
      const { x, width } = transformOf(parent).worldBox;
      const cornerStart = app.size.width / 2 - app.notch.right - app.corner.width;
      this.node.x -= Math.max(0, x + width - cornerStart);
    }
  }

  /** Whether the node is so high that the platform's own button in the upper right corner could cover it. */
  private get isInCorner(): boolean {
    if (!app.corner.height) return false;
    const { y, height } = transformOf(this.node).worldBox;
    return app.size.height / 2 - y - height < app.corner.height;
  }

  /** Whether the node reaches from one end of its parent to the other. */
  get isWide(): boolean {
    const { left, right } = this;
    return left !== null && right !== null && left <= 0 && right <= 0;
  }
}

/** Adds the width of a notch to a distance, unless the distance is not set or negative. */
const addNotch = (distance: number | null, notch: number) =>
  distance === null || distance < 0 ? distance : distance + notch;

/** Whether a node reaches from one end of the screen to the other. */
function isScreenWide(node: Node): boolean {
  if (node === app.scene.canvas) return true;
  return !!node.parent && !!node.component(Widget)?.isWide && isScreenWide(node.parent);
}
