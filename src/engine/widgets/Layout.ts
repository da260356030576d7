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
 * The usual scale of nodes that briefly shrink or grow, such as a pressed button. In a row, they take up as much space
 * as usual meanwhile, so that their neighbors don't move.
 */
export const usualScales = new WeakMap<Node, { scaleX: number; scaleY: number }>();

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
    if (this.arrangedVersion === this.node.subtreeVersion) return;
    this.arrange();

    // If this is part of another row or column, its new size may move its neighbors.
    const outerLayout = this.node.parent?.component(Layout);
    if (outerLayout?.isRunning) outerLayout.lateUpdate();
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

  /** Places the children next to each other. */
  private arrangeRow(visibleChildren: readonly Node[]): void {
    const [left, , right] = this.padding;
    const sizes = visibleChildren.map((child) => outerSize(child));
    // Starts with a negative space, because there is none after the last child.
    const contentWidth = sizes.reduce((sum, size) => sum + size.width + this.spacingX, -this.spacingX);
    const transform = transformOf(this.node);

    if (this.fit) transform.width = left + Math.max(0, contentWidth) + right;

    // A row that is wider than its limit is scaled down.
    if (this.room) this.node.setScale(Math.min(1, this.room / (left + contentWidth + right || 1)));

    const { x, width } = transform.box;
    const freeWidth = width - left - contentWidth - right;
    let offset = left + this.alignedOffset(freeWidth);
    for (const [index, child] of visibleChildren.entries()) {
      const size = sizes[index]!;
      // The position of a child is that of its anchor.
      child.x = x + offset + size.width * size.anchorX;
      offset += size.width + this.spacingX;
    }
  }

  /** Places the children below each other. */
  private arrangeColumn(visibleChildren: readonly Node[]): void {
    const [, top, , bottom] = this.padding;
    const sizes = visibleChildren.map((child) => outerSize(child));
    // Starts with a negative space, because there is none after the last child.
    const contentHeight = sizes.reduce((sum, size) => sum + size.height + this.spacingY, -this.spacingY);
    const transform = transformOf(this.node);
    if (this.fit) transform.height = top + Math.max(0, contentHeight) + bottom;

    const { y, height } = transform.box;
    const freeHeight = height - top - contentHeight - bottom;
    // Measured from the top down, while y points up.
    let offset = top + this.alignedOffset(freeHeight);
    for (const [index, child] of visibleChildren.entries()) {
      const size = sizes[index]!;
      // The position of a child is that of its anchor.
      child.y = y + height - offset - size.height * (1 - size.anchorY);
      offset += size.height + this.spacingY;
    }
  }

  /** Returns how far the children are moved away from the start if there is space left. */
  private alignedOffset(freeSpace: number): number {
    return { start: 0, middle: freeSpace / 2, end: freeSpace }[this.align];
  }

  /** Places the children in rows, from left to right and from top to bottom. */
  private arrangeGrid(visibleChildren: readonly Node[]): void {
    const transform = transformOf(this.node);
    const rows = this.fillRows(visibleChildren, transform.width);

    const [, , , bottom] = this.padding;
    const lastRow = rows.at(-1)!;
    if (this.fit) transform.height = lastRow.down + lastRow.height + bottom;

    const { x, y, height } = transform.box;
    for (const { cells, down, freeWidth } of rows) {
      const rowStart = x + (this.align === 'end' ? freeWidth : 0);
      for (const { child, size, across } of cells) {
        child.x = rowStart + across + size.width * size.anchorX;
        child.y = y + height - down - size.height * (1 - size.anchorY);
      }
    }
  }

  /** Distributes the children over the rows of a grid. A new row starts when the width is used up. */
  private fillRows(visibleChildren: readonly Node[], gridWidth: number): GridRow[] {
    const [left, top, right] = this.padding;
    const rightEdge = gridWidth - right;

    let row: GridRow = { cells: [], down: top, height: 0, freeWidth: 0 };
    const rows = [row];
    let across = left;
    for (const child of visibleChildren) {
      const size = outerSize(child);
      // Allows for rounding errors. The first child of a row always fits.
      const isRowFull = across > left && across + size.width > rightEdge + 0.01;
      if (isRowFull) {
        const rowDistance = row.height + this.spacingY;
        row = { cells: [], down: row.down + rowDistance, height: 0, freeWidth: 0 };
        rows.push(row);
        across = left;
      }

      row.cells.push({ child, size, across });
      row.height = Math.max(row.height, size.height);
      row.freeWidth = rightEdge - across - size.width;
      across += size.width + this.spacingX;
    }

    return rows;
  }
}

/** A row of a grid. Lengths are measured from the grid's upper left corner. */
interface GridRow {
  cells: { child: Node; size: OuterSize; across: number }[];
  down: number;
  height: number;
  /** The space after the last child. */
  freeWidth: number;
}

interface OuterSize {
  width: number;
  height: number;
  anchorX: number;
  anchorY: number;
}

/** Returns how much space a child takes up with its scale, and its anchor. */
function outerSize(node: Node): OuterSize {
  const { width, height, anchorX, anchorY } = transformOf(node);
  const { scaleX, scaleY } = usualScales.get(node) ?? node;
  return { width: width * Math.abs(scaleX), height: height * Math.abs(scaleY), anchorX, anchorY };
}
