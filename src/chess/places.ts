import { globalData } from '../core/state/GlobalData.ts';
import { columnOf, pointAt, rowOf, XCount, YCount } from './position.ts';

/** Size of the board's picture, and where the points are in it. */
const DRAWN = { width: 1000, height: 1100, left: 68, top: 64, step: 108 };
/** Distance between two points on the screen. */
const STEP = 66;
export const SCALE = STEP / DRAWN.step;
export const BOARD = [DRAWN.width * SCALE, DRAWN.height * SCALE] as const;
/** The middle of the space to the right of the board. A dialog there only covers buttons that can wait. */
export const BESIDE = [478, 66] as const;
const LEFT = (DRAWN.left - DRAWN.width / 2) * SCALE;
const TOP = (DRAWN.height / 2 - DRAWN.top) * SCALE;

/** Each player sees their own side at the bottom. The order of the columns doesn't change. */
const turned = (row: number) => (globalData.ownerSite === 1 ? row : YCount - 1 - row);

export const placeOf = (point: number): [x: number, y: number] => [
  LEFT + STEP * columnOf(point),
  TOP - STEP * turned(rowOf(point)),
];

/** The point nearest to a position on the board; -1 outside the board. */
export function pointNear(x: number, y: number): number {
  const column = Math.round((x - LEFT) / STEP);
  const line = Math.round((TOP - y) / STEP);
  const isOnBoard = column >= 0 && column < XCount && line >= 0 && line < YCount;
  return isOnBoard ? pointAt(column, turned(line)) : -1;
}
