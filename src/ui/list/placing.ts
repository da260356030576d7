import { clamp, type Vec2 } from '../../engine/math.ts';

/** How a list places its cells. Lines run across the scrolling direction and contain `column` cells each. */
export interface Plan {
  horizontal: boolean;
  column: number;
  /** Size and anchor of a cell. */
  item: { width: number; height: number; anchorX: number; anchorY: number };
  spacing: Vec2;
  margin: { left: number; top: number; right: number; bottom: number };
  content: { width: number; height: number; anchorX: number; anchorY: number };
}

/** Returns the distance from the start of one line to the start of the next. */
function lineStep({ horizontal, item, spacing }: Plan): number {
  return horizontal ? item.width + spacing.x : item.height + spacing.y;
}

/** Returns both margins along the scrolling direction together. */
function marginLength({ horizontal, margin }: Plan): number {
  return horizontal ? margin.left + margin.right : margin.top + margin.bottom;
}

/** Returns the length of the content for this number of items. There is no gap after the last line. */
export function contentLength(plan: Plan, count: number): number {
  const { horizontal, spacing } = plan;
  const lineCount = Math.ceil(count / plan.column);
  const gap = horizontal ? spacing.x : spacing.y;
  return lineCount * lineStep(plan) - gap + marginLength(plan);
}

/** Returns how many lines are needed to fill the visible length. */
export function visibleLines(plan: Plan, length: number): number {
  return Math.max(0, Math.ceil((length - marginLength(plan)) / lineStep(plan)));
}

/** Returns the first and last index to show at a scroll offset. If there are no items, the last is below the first. */
export function visibleRangeAt(
  plan: Plan,
  offset: number,
  lineCount: number,
  itemCount: number,
): [first: number, last: number] {
  const firstVisibleLine = Math.floor(offset / lineStep(plan));
  // Starts one line earlier, so that the line is ready when the player scrolls back.
  const firstLine = Math.max(0, firstVisibleLine - 1);
  const firstIndex = plan.column * firstLine;
  // The first item after the last of these lines is also shown.
  const lastIndex = plan.column * (firstLine + lineCount);
  return [firstIndex, clamp(lastIndex, 0, itemCount - 1)];
}

/**
 * Returns the position of a cell's anchor in the content. The content's own anchor is at the edge where the list starts.
 * A list with one cell in each line places it in the middle of the line.
 */
export function cellPosition(plan: Plan, index: number): Vec2 {
  const { horizontal, column, item, spacing, margin, content } = plan;
  const line = Math.floor(index / column);
  const indexInLine = index % column;

  // Lines are columns from left to right, whose cells are below each other.
  if (horizontal) {
    const x = margin.left + lineStep(plan) * line + item.width * item.anchorX;
    if (column === 1) return { x, y: 0 };

    const distanceFromTop = margin.top + (item.height + spacing.y) * indexInLine + item.height * item.anchorY;
    return { x, y: content.height * content.anchorY - distanceFromTop };
  }

  // Lines are rows from top to bottom, whose cells are side by side.
  const y = -(margin.top + lineStep(plan) * line + item.height * item.anchorY);
  if (column === 1) return { x: 0, y };

  const distanceFromLeft = margin.left + (item.width + spacing.x) * indexInLine + item.width * item.anchorX;
  return { x: distanceFromLeft - content.width * content.anchorX, y };
}
