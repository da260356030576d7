import type { TileLook } from './tile.ts';

export interface GoldGodData {
  /** The hand. */
  shoupai: number[];
  /** The row: 0 for a tile that lies face-down, 100 more for one that brought nothing. */
  baopai: number[];
  can_fan: boolean;
  /** Won so far, in coins (0) or crystals (1). */
  addition: number;
  currency: number;
  /** -1: one more turn can be had. */
  reborn_flag: number;
  /** What collecting takes: -1 an advertisement, or so many diamonds. */
  recv_btn: number;
  /** Seconds. */
  expire_tm: number;
}

/** What came of a turn. */
export interface Turned extends Pick<GoldGodData, 'addition' | 'reborn_flag' | 'recv_btn' | 'baopai'> {
  /** The tile, when the hand has it; or else 0. */
  pai_val: number;
  miss_pai: number;
}

const MISSED = 100;

/** First values of honours, bamboo, characters and dots. */
const SUITS = [1, 10, 21, 32];
const suitOf = (tile: number) => SUITS.filter((first) => tile >= first).length;

/** From left to right. */
export const inHandOrder = (hand: readonly number[]): number[] =>
  hand.toSorted((one, other) => suitOf(other) - suitOf(one) || one - other);

export const faceOf = (value: number): number => value % MISSED;

export function lookOf(value: number, hand: readonly number[]): TileLook {
  if (!value) return 'back';
  return hand.includes(value) ? 'hit' : 'missed';
}
