/** A closed track along the edge of a grid, walked clockwise. */
export interface Track {
  columns: number;
  rows: number;
  /** How many cells the upper left corner lies before cell 0. */
  start: number;
  /** On these cells the piece looks to the left. */
  back: readonly [first: number, last: number];
}

export const cellCount = ({ columns, rows }: Track): number => 2 * (columns + rows) - 4;

/** Column and row of a cell, from the upper left. */
export function placeOf(track: Track, cell: number): [column: number, row: number] {
  const [right, bottom] = [track.columns - 1, track.rows - 1];
  const way = (cell + track.start) % cellCount(track);
  if (way <= right) return [way, 0];
  if (way <= right + bottom) return [right, way - right];
  if (way <= 2 * right + bottom) return [2 * right + bottom - way, bottom];
  return [0, 2 * (right + bottom) - way];
}

export const looksBack = ({ back: [first, last] }: Track, cell: number): boolean => cell >= first && cell <= last;

/** Steps forward from one cell to another. */
export function getStep(track: Track, from: number, to: number): number {
  return from <= to ? to - from : to - from + cellCount(track);
}
