import type { View } from '../../table/protocol/seats.ts';
import type { NodeProps } from '../../ui/kit/layout.ts';

export type Point = readonly [x: number, y: number];

/** Horizontal position of a card in the hand, relative to the middle of the hand. */
export const getHandPokerPos = (count: number, index: number, distance: number): number =>
  (index - (count - 1) / 2) * distance;

/** Delay until a card is dealt, in seconds. Cards are dealt in three groups. */
export const dealDelay = (count: number, index: number): number =>
  0.05 * index + 0.6 * Math.floor(index / Math.ceil(count / 3));

const ROW_LENGTH = 9;
const LONG_ROW_LENGTH = 10;
const ROW_HEIGHT = 52;

/** The direction in which played cards are lined up: to both sides, or away from the player. */
const getOutDirFromIndex = (view: View): -1 | 0 | 1 => (view === 0 ? 0 : view === 1 ? -1 : 1);

/** Position of a played card relative to its seat's place. Many cards of the other players take further rows below. */
export function getOutPokerPos(count: number, index: number, view: View): Point {
  const length = count > 18 ? LONG_ROW_LENGTH : ROW_LENGTH;
  const step = count < ROW_LENGTH ? 35 : length === LONG_ROW_LENGTH ? 30 : 33;
  const side = getOutDirFromIndex(view);
  if (side === 0) return [((1 - count) / 2 + index) * step, 0];
  const row = Math.floor(index / length);
  const cardsInRow = Math.min(length, count - row * length);
  const column = index % length;
  return [side > 0 ? column * step : -(cardsInRow - column - 1) * step, -row * ROW_HEIGHT];
}

const OPEN_CARD_DISTANCE = 22;
const OPEN_ROW_LENGTH = 10;

/** Position of a card in an open hand next to its player: rows of ten, which extend towards the middle of the table. */
export function getMPPos(count: number, index: number, view: View): Point {
  const row = Math.floor(index / OPEN_ROW_LENGTH);
  const cardsInRow = Math.min(OPEN_ROW_LENGTH, count - row * OPEN_ROW_LENGTH);
  const column = index % OPEN_ROW_LENGTH;
  return [(view === 3 ? column : column - cardsInRow + 1) * OPEN_CARD_DISTANCE, -row * 40];
}

/** Where the plays of each seat are shown, by place at the table. */
export const PLAY_POSITIONS: readonly Point[] = [
  [0, 0],
  [420, 110],
  [-88, 235],
  [-420, 110],
];
/** Where a seat's number of cards is shown. For the players at the sides of the screen, this is below their panels. */
export const COUNT_PLACES: readonly NodeProps[] = [
  {},
  { at: [0, -12], edge: { right: 66 } },
  { at: [-176, 317] },
  { at: [0, -12], edge: { left: 66 } },
];
/** Where a seat's open hand is shown. */
export const OPEN_HAND_POSITIONS: readonly Point[] = [
  [0, 0],
  [455, 232],
  [0, 0],
  [-455, 232],
];
