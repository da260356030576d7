import type { TileLook } from './tile.ts';

export interface GoldGodData {
  /** The tiles of the player's hand. */
  shoupai: number[];
  /** The row of tiles to turn over: 0 for one that is face down; 100 is added to those that won nothing. */
  baopai: number[];
  can_fan: boolean;
  /** The amount won so far, in coins (`currency` 0) or crystals (1). */
  addition: number;
  currency: number;
  /** -1 means that the player can get one more turn. */
  reborn_flag: number;
  /** The price for collecting: -1 for an advertisement, otherwise a number of diamonds. */
  recv_btn: number;
  /** When the game ends, in seconds. */
  expire_tm: number;
}

/** The result of a turn. */
export interface TurnResult extends Pick<GoldGodData, 'addition' | 'reborn_flag' | 'recv_btn' | 'baopai'> {
  /** The turned tile if the hand contains it, otherwise 0. */
  pai_val: number;
  miss_pai: number;
}

const MISSED_OFFSET = 100;

/** The first tile of each suit: honours, bamboo, characters and dots. */
const SUIT_STARTS = [1, 10, 21, 32];
const suitOf = (tile: number) => SUIT_STARTS.filter((first) => tile >= first).length;

/** Sorts a hand into the order in which it is shown, from left to right. */
export const sortHand = (hand: readonly number[]): number[] =>
  hand.toSorted((one, other) => suitOf(other) - suitOf(one) || one - other);

export const tileFace = (value: number): number => value % MISSED_OFFSET;

export function tileLook(value: number, hand: readonly number[]): TileLook {
  if (!value) return 'back';
  return hand.includes(value) ? 'hit' : 'missed';
}
