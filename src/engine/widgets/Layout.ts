import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { transformOf } from './UITransform.ts';
import { visual } from './visual.ts';

interface LayoutLook {
  kind: 'row' | 'column' | 'grid';
  spacingX: number;
  spacingY: number;
  /** Left, top, right, bottom. */
  padding: readonly [number, number, number, number];
  /** Whether the node gets the size that its children need. */
  fit: boolean;
  /** Maximum width of a row; a longer row is scaled down to it. 0 means no limit. */
  room: number;
  /** Where the children are placed if there is space left. In a grid, `middle` works like `start`. */
  align: 'start' | 'middle' | 'end';
}

/**
 * Arranges its children in a row, column or grid, and again whenever one is added, hidden or resized. Hidden children
 * take up no space.
 */
@registerClass('Layout')
export class Layout extends visual<LayoutLook>({
  kind: 'row',
  spacingX: 0,
  spacingY: 0,
  padding: [0, 0, 0, 0],
  fit: true,
  room: 0,
  align: 'middle',
}) {
  /**
   * The node's change counter when the children were last arranged. If it is still the same, there is nothing to do.
   */
  private arrangedVersion = -1;

  override onEnable(): void {
    this.arrange();
  }

  override lateUpdate(): void {
    if (this.arrangedVersion !== this.node.subtreeVersion) this.arrange();
  }

  /** Arranges the children now instead of in the next frame. */
  arrange(): void {
    // Read before anything is moved, because the moves may require another pass.
    this.arrangedVersion = this.node.subtreeVersion;
    const visibleChildren = this.node.children.filter((child) => child.active);
    if (this.kind === 'grid') this.grid(visibleChildren);
    else this.arrangeLine(visibleChildren, this.kind === 'row');
  }

  private arrangeLine(visibleChildren: readonly Node[], isRow: boolean): void {
    const [left, top, right, bottom] = this.padding;
    const gap = isRow ? this.spacingX : this.spacingY;
    const sizes = visibleChildren.map((child) => outerSize(child));
    const length = sizes.reduce((sum, size) => sum + (isRow ? size.width : size.height) + gap, -gap);
    const paddingLength = isRow ? left + right : top + bottom;
    const transform = transformOf(this.node);
    if (this.fit && isRow) transform.width = Math.max(0, length) + paddingLength;
    if (this.room && isRow) this.node.setScale(Math.min(1, this.room / (length + paddingLength || 1)));
    if (this.fit && !isRow) transform.height = Math.max(0, length) + paddingLength;
    const { x, y, width, height } = transform.box;
    const free = (isRow ? width : height) - paddingLength - length;
    let offset = { start: 0, middle: free / 2, end: free }[this.align] + (isRow ? left : top);
    visibleChildren.forEach((child, i) => {
      const size = sizes[i]!;
      if (isRow) child.x = x + offset + size.width * size.anchorX;
      else child.y = y + height - offset - size.height * (1 - size.anchorY);
      offset += (isRow ? size.width : size.height) + gap;
    });
  }

  /** Fills rows from top to bottom. A new row starts when the width is used up. */
  private grid(visibleChildren: readonly Node[]): void {
    const [left, top, right, bottom] = this.padding;
    const transform = transformOf(this.node);
    let [across, down, rowHeight] = [left, top, 0];
    let row = { free: 0 };
    const places = visibleChildren.map((child) => {
      const size = outerSize(child);
      if (across > left && across + size.width > transform.width - right + 0.01) {
        across = left;
        down += rowHeight + this.spacingY;
        rowHeight = 0;
        row = { free: 0 };
      }
      const place = { child, size, across, down, row };
      row.free = this.align === 'end' ? transform.width - right - across - size.width : 0;
      across += size.width + this.spacingX;
      rowHeight = Math.max(rowHeight, size.height);
      return place;
    });
    if (this.fit) transform.height = down + rowHeight + bottom;
    const { x, y, height } = transform.box;
    for (const { child, size, across, down, row } of places) {
      child.x = x + row.free + across + size.width * size.anchorX;
      child.y = y + height - down - size.height * (1 - size.anchorY);
    }
  }
}

function outerSize(node: Node): { width: number; height: number; anchorX: number; anchorY: number } {
  const { width, height, anchorX, anchorY } = transformOf(node);
  return { width: width * Math.abs(node.scaleX), height: height * Math.abs(node.scaleY), anchorX, anchorY };
}
