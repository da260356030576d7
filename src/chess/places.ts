import { globalData } from '../core/state/GlobalData.ts';
import { columnOf, pointAt, rowOf, XCount, YCount } from './position.ts';

/** Size of the board's picture, and the position and spacing of the points in it, in pixels. */
const BOARD_PICTURE = { width: 1000, height: 1100, left: 68, top: 64, step: 108 };
/** Distance between two neighboring points on the screen. */
const POINT_DISTANCE = 66;
export const BOARD_SCALE = POINT_DISTANCE / BOARD_PICTURE.step;
export const BOARD_SIZE = [BOARD_PICTURE.width * BOARD_SCALE, BOARD_PICTURE.height * BOARD_SCALE] as const;
/** The middle of the space to the right of the board. A dialog there only covers buttons that can wait. */
export const BESIDE_BOARD = [478, 66] as const;
const FIRST_COLUMN_X = (BOARD_PICTURE.left - BOARD_PICTURE.width / 2) * BOARD_SCALE;
const FIRST_ROW_Y = (BOARD_PICTURE.height / 2 - BOARD_PICTURE.top) * BOARD_SCALE;

/**
 * Flips the rows for red or black, so that each player sees their own side at the bottom. The order of the columns
 * doesn't change.
 */
const toScreenRow = (row: number) => (globalData.ownerSite === 1 ? row : YCount - 1 - row);

export const placeOf = (point: number): [x: number, y: number] => [
  FIRST_COLUMN_X + POINT_DISTANCE * columnOf(point),
  FIRST_ROW_Y - POINT_DISTANCE * toScreenRow(rowOf(point)),
];

/** Returns the point nearest to a position on the board, or -1 if the position is outside the board. */
export function pointNear(x: number, y: number): number {
  const column = Math.round((x - FIRST_COLUMN_X) / POINT_DISTANCE);
  const screenRow = Math.round((FIRST_ROW_Y - y) / POINT_DISTANCE);
  const isOnBoard = column >= 0 && column < XCount && screenRow >= 0 && screenRow < YCount;
  return isOnBoard ? pointAt(column, toScreenRow(screenRow)) : -1;
}
