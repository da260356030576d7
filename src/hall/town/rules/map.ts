import { D } from '../../../core/config/D.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { BuildingRow } from './tables.ts';

/**
 * Size of a cell on the map. The map is isometric: its cells are drawn as diamonds, and cell (0, 0) is the farthest
 * away.
 */
export const CELL_WIDTH = 128;
export const CELL_HEIGHT = 64;
/** Number of rows of cells on the map, from back to front. Cells with the same `i + j` form a row. */
const MAX_MAPCELL_Y = 64;

/** The center of a cell, in the coordinates of the layer with the houses. */
export function convertToLayerSpace(i: number, j: number): Vec2 {
  return { x: (CELL_WIDTH * (i - j)) / 2, y: (CELL_HEIGHT * (MAX_MAPCELL_Y - i - j - 1)) / 2 };
}

const positionOf = ({ tmset_i, tmset_j }: BuildingRow): Vec2 => convertToLayerSpace(tmset_i, tmset_j);

export function getHousePos(building: number): Vec2 {
  const row = D.buildList[building];
  return row ? positionOf(row) : { x: 0, y: 0 };
}

/**
 * Height above the ground at which a house of the given grade (how far it is built) has its stars. An empty plot counts
 * as the first grade.
 */
export const starsHeight = ({ buildUI }: BuildingRow, grade: number): number => buildUI[Math.max(grade, 1) - 1] ?? 0;

/** Position of the stars above a house. */
export function getHouseUIPos(building: number, grade: number): Vec2 {
  const row = D.buildList[building];
  if (!row) return { x: 0, y: 0 };
  const { x, y } = positionOf(row);
  return { x, y: y + starsHeight(row, grade) };
}
