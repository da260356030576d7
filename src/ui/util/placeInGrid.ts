/**
 * Returns how far a cell is from the middle of a grid, in columns to the right and in rows upwards. The rows are centered,
 * and only the last one may be shorter than the others.
 */
export function placeInGrid(index: number, cellCount: number, columns: number): { column: number; row: number } {
  const row = Math.floor(index / columns);
  const cellsInRow = Math.min(columns, cellCount - row * columns);
  const middleColumn = (cellsInRow - 1) / 2;
  const middleRow = (Math.ceil(cellCount / columns) - 1) / 2;
  return { column: (index % columns) - middleColumn, row: middleRow - row };
}
