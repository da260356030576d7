import type { View } from '../../table/protocol/seats.ts';
import type { NodeProps } from '../../ui/kit/layout.ts';

export type Point = readonly [x: number, y: number];

/** Horizontal position of a card in the hand, relative to the middle of the hand. */
export const getHandPokerPos = (count: number, index: number, distance: number): number =>
  (index - (count - 1) / 2) * distance;

/** Delay until a card is dealt, in seconds. Cards are dealt in three groups. */
export const dealDelay = (count: number, index: number): number =>
  0.05 * index + 0.6 * Math.floor(index / Math.ceil(count / 3));

/** How long a card flies to its player, in seconds. */
export const CARD_FLIGHT = 0.2;

const ROW_LENGTH = 9;
const LONG_ROW_LENGTH = 10;
const ROW_HEIGHT = 52;

interface Rows {
  length: number;
  /** Horizontal distance between two cards, and vertical distance between two rows. */
  distance: number;
  height: number;
  /** Rows either begin at 0 and extend to the right, or end at 0. */
  beginAtZero: boolean;
}

/** Position of a card if the cards are arranged in several rows. */
function positionInRows(count: number, index: number, { length, distance, height, beginAtZero }: Rows): Point {
  const row = Math.floor(index / length);
  const column = index % length;
  const y = -row * height;
  if (beginAtZero) return [column * distance, y];

  const cardsInRow = Math.min(length, count - row * length);
  const lastColumn = cardsInRow - 1;
  return [(column - lastColumn) * distance, y];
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
  const isOwn = view === 0;
  if (isOwn) return [getHandPokerPos(count, index, distance), 0];

  const length = count <= 2 * ROW_LENGTH ? ROW_LENGTH : LONG_ROW_LENGTH;
  const isOnRight = view === 1;
  return positionInRows(count, index, { length, distance, height: ROW_HEIGHT, beginAtZero: !isOnRight });
}

const OPEN_ROWS = { length: 10, distance: 22, height: 40 };

/** Position of a card in an open hand next to its player: rows of ten, which extend towards the middle of the table. */
export function getMPPos(count: number, index: number, view: View): Point {
  const isOnLeft = view === 3;
  return positionInRows(count, index, { ...OPEN_ROWS, beginAtZero: isOnLeft });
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
/**
 * Where a badge shows in which place a seat has finished, such as first or second. Its hand or its number of cards was
 * there before.
 */
export const FINISH_BADGE_PLACES: readonly NodeProps[] = [
  // Above the strip that is shown during auto-play.
  { at: [0, -206] },
  { at: [0, -12], edge: { right: 26 } },
  { at: [-136, 317] },
  { at: [0, -12], edge: { left: 26 } },
];
/** Where a seat's open hand is shown. */
export const OPEN_HAND_POSITIONS: readonly Point[] = [
  [0, 0],
  [455, 232],
  [0, 0],
  [-455, 232],
];
