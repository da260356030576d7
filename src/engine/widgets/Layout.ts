import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { transformOf } from './UITransform.ts';
import { visual } from './visual.ts';

interface LayoutLook {
  kind: 'row' | 'column' | 'grid';
  spacingX: number;
  spacingY: number;
  /** Padding at the left, top, right and bottom. */
  padding: readonly [number, number, number, number];
  /** Whether the node is resized to fit its children: the width of a row, or the height of a column or grid. */
  fit: boolean;
  /** Maximum width of a row; a longer row is scaled down to it. 0 means no limit. */
  room: number;
  /** Where the children are placed if there is space left. In a grid, `middle` works like `start`. */
  align: 'start' | 'middle' | 'end';
}

/**
 * Arranges the node's children in a row, column or grid, and again whenever one is added, hidden or resized. Hidden
 * children take up no space.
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
    if (this.kind === 'grid') this.arrangeGrid(visibleChildren);
    else if (this.kind === 'row') this.arrangeRow(visibleChildren);
    else this.arrangeColumn(visibleChildren);
  }

  private arrangeRow(visibleChildren: readonly Node[]): void {
    const [left, , right] = this.padding;
    const sizes = visibleChildren.map((child) => outerSize(child));
    const contentWidth = sizes.reduce((sum, size) => sum + size.width + this.spacingX, -this.spacingX);
    const transform = transformOf(this.node);

    if (this.fit) transform.width = left + Math.max(0, contentWidth) + right;
    if (this.room) this.node.setScale(Math.min(1, this.room / (left + contentWidth + right || 1)));

    const { x, width } = transform.box;
    let offset = left + this.alignedOffset(width - left - contentWidth - right);
    for (const [index, child] of visibleChildren.entries()) {
      const size = sizes[index]!;
      child.x = x + offset + size.width * size.anchorX;
      offset += size.width + this.spacingX;
    }
  }

  private arrangeColumn(visibleChildren: readonly Node[]): void {
    const [, top, , bottom] = this.padding;
    const sizes = visibleChildren.map((child) => outerSize(child));
    const contentHeight = sizes.reduce((sum, size) => sum + size.height + this.spacingY, -this.spacingY);
    const transform = transformOf(this.node);
    if (this.fit) transform.height = top + Math.max(0, contentHeight) + bottom;

    const { y, height } = transform.box;
    let offset = top + this.alignedOffset(height - top - contentHeight - bottom);
    for (const [index, child] of visibleChildren.entries()) {
      const size = sizes[index]!;
      child.y = y + height - offset - size.height * (1 - size.anchorY);
      offset += size.height + this.spacingY;
    }
  }

  /** Returns how far the children are moved away from the start if there is space left. */
  private alignedOffset(freeSpace: number): number {
    return { start: 0, middle: freeSpace / 2, end: freeSpace }[this.align];
  }

  /** Fills rows from top to bottom. A new row starts when the width is used up. */
  private arrangeGrid(visibleChildren: readonly Node[]): void {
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
