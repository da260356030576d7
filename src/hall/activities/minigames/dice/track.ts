/** A closed track along the edge of a grid, walked clockwise. */
export interface Track {
  columns: number;
  rows: number;
  /** The number of cells from the upper left corner to cell 0. */
  start: number;
  /** The cells on which the piece faces left. */
  leftwardCells: readonly [first: number, last: number];
}

export const cellCount = ({ columns, rows }: Track): number => 2 * (columns + rows) - 4;

/** Returns the column and row of a cell, counted from the upper left. */
export function cellPosition(track: Track, cell: number): [column: number, row: number] {
  const lastColumn = track.columns - 1;
  const lastRow = track.rows - 1;

  // The corners and the cell itself, as numbers of steps from the upper left corner.
  const upperRight = lastColumn;
  const lowerRight = upperRight + lastRow;
  const lowerLeft = lowerRight + lastColumn;
  const offset = (cell + track.start) % cellCount(track);

  const isOnTopEdge = offset <= upperRight;
  if (isOnTopEdge) return [offset, 0];

  const isOnRightEdge = offset <= lowerRight;
  if (isOnRightEdge) return [lastColumn, offset - upperRight];

  const isOnBottomEdge = offset <= lowerLeft;
  if (isOnBottomEdge) return [lowerLeft - offset, lastRow];

  return [0, cellCount(track) - offset];
}

export const facesLeft = ({ leftwardCells: [first, last] }: Track, cell: number): boolean =>
  cell >= first && cell <= last;

/** Returns the number of steps forward from one cell to another. */
export function getStep(track: Track, from: number, to: number): number {
  return from <= to ? to - from : to - from + cellCount(track);
}
