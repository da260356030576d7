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

/** The direction in which played cards are lined up: -1 to the left, 1 to the right, and 0 to both sides. */
function getOutDirFromIndex(view: View): -1 | 0 | 1 {
  if (view === 0) return 0;
  return view === 1 ? -1 : 1;
}

/** Distance between played cards. The more there are, the closer they lie together. */
function playedCardDistance(count: number): number {
  if (count < ROW_LENGTH) return 35;
  return count <= 2 * ROW_LENGTH ? 33 : 30;
}

/**
 * Position of a played card, relative to the place where its player's cards are shown. If another player plays many
 * cards, they are arranged in several rows.
 */
export function getOutPokerPos(count: number, index: number, view: View): Point {
  const distance = playedCardDistance(count);
  const direction = getOutDirFromIndex(view);
  if (direction === 0) return [getHandPokerPos(count, index, distance), 0];

  const rowLength = count <= 2 * ROW_LENGTH ? ROW_LENGTH : LONG_ROW_LENGTH;
  const row = Math.floor(index / rowLength);
  const column = index % rowLength;
  const lastColumn = Math.min(rowLength, count - row * rowLength) - 1;

  // Rows to the right begin at 0, and rows to the left end there.
  const x = direction > 0 ? column * distance : (column - lastColumn) * distance;
  return [x, -row * ROW_HEIGHT];
}

const OPEN_CARD_DISTANCE = 22;
const OPEN_ROW_LENGTH = 10;
const OPEN_ROW_HEIGHT = 40;

/** Position of a card in an open hand next to its player: rows of ten, which extend towards the middle of the table. */
export function getMPPos(count: number, index: number, view: View): Point {
  const row = Math.floor(index / OPEN_ROW_LENGTH);
  const column = index % OPEN_ROW_LENGTH;
  const lastColumn = Math.min(OPEN_ROW_LENGTH, count - row * OPEN_ROW_LENGTH) - 1;

  // For the player on the left, rows begin at 0. For the others, they end there.
  const isOnLeft = view === 3;
  const x = (isOnLeft ? column : column - lastColumn) * OPEN_CARD_DISTANCE;
  return [x, -row * OPEN_ROW_HEIGHT];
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
