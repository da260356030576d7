import { globalData } from '../core/state/GlobalData.ts';
import { columnOf, pointAt, rowOf, XCount, YCount } from './position.ts';

/** Size of the board's picture, and the position and spacing of the points in it, in pixels. */
const PICTURE = { width: 1000, height: 1100, left: 68, top: 64, step: 108 };
/** Distance between two neighbouring points on the screen. */
const STEP = 66;
export const SCALE = STEP / PICTURE.step;
export const BOARD = [PICTURE.width * SCALE, PICTURE.height * SCALE] as const;
/** The middle of the space to the right of the board. A dialog there only covers buttons that can wait. */
export const BESIDE = [478, 66] as const;
const LEFT = (PICTURE.left - PICTURE.width / 2) * SCALE;
const TOP = (PICTURE.height / 2 - PICTURE.top) * SCALE;

/**
 * Flips the rows for red or black, so that each player sees their own side at the bottom. The order of the columns
 * doesn't change.
 */
const toScreenRow = (row: number) => (globalData.ownerSite === 1 ? row : YCount - 1 - row);

export const placeOf = (point: number): [x: number, y: number] => [
  LEFT + STEP * columnOf(point),
  TOP - STEP * toScreenRow(rowOf(point)),
];

/** Returns the point nearest to a position on the board, or -1 if the position is outside the board. */
export function pointNear(x: number, y: number): number {
  const column = Math.round((x - LEFT) / STEP);
  const screenRow = Math.round((TOP - y) / STEP);
  const isOnBoard = column >= 0 && column < XCount && screenRow >= 0 && screenRow < YCount;
  return isOnBoard ? pointAt(column, toScreenRow(screenRow)) : -1;
}
