import type { TileLook } from './tile.ts';

export interface GoldGodData {
  /** The tiles of the player's hand. */
  shoupai: number[];
  /**
   * The row of tiles that the player can turn over. The value is 0 for a face-down tile. 100 is added to the value of a
   * turned tile that won nothing.
   */
  baopai: number[];
  can_fan: boolean;
  /** The amount that the player has won in this game so far. */
  addition: number;
  /** The `ruletype` of the won currency. */
  currency: number;
  /** `EXTRA_TURN_AVAILABLE` if the player can get one more turn. */
  reborn_flag: number;
  /** The price for collecting the won amount: `PAID_BY_ADVERT`, or a number of diamonds. */
  recv_btn: number;
  /** When the game ends, in seconds. */
  expire_tm: number;
}

/** The result of turning over a tile. */
export interface TurnResult extends Pick<GoldGodData, 'addition' | 'reborn_flag' | 'recv_btn' | 'baopai'> {
  /** The turned tile if the hand contains it, otherwise 0. */
  pai_val: number;
  /** The turned tile plus 100 if the hand doesn't contain it. If the hand contains it, this is 0. */
  miss_pai: number;
}

const MISSED_OFFSET = 100;
const EXTRA_TURN_AVAILABLE = -1;
const PAID_BY_ADVERT = -1;

export const canGetExtraTurn = ({ reborn_flag }: Pick<GoldGodData, 'reborn_flag'>): boolean =>
  reborn_flag === EXTRA_TURN_AVAILABLE;
export const costsAdvert = ({ recv_btn }: Pick<GoldGodData, 'recv_btn'>): boolean => recv_btn === PAID_BY_ADVERT;

/** Returns the price for collecting the amount in diamonds; 0 if collecting is free or costs an advertisement. */
export const priceInDiamonds = ({ recv_btn }: Pick<GoldGodData, 'recv_btn'>): number => Math.max(0, recv_btn);

/** Whether a tile in the row has been turned over and won nothing. */
export const isMissed = (value: number): boolean => value >= MISSED_OFFSET;

/** The first tile of each suit: honors, bamboo, characters and dots. */
const SUIT_STARTS = [1, 10, 21, 32];
/** Returns the suit of a tile, counted from 1 in the order of `SUIT_STARTS`. */
const suitOf = (tile: number) => SUIT_STARTS.filter((firstTile) => tile >= firstTile).length;

/** Sorts a hand into the order in which it is shown, from left to right. */
export const sortHand = (hand: readonly number[]): number[] =>
  hand.toSorted((one, other) => suitOf(other) - suitOf(one) || one - other);

export const tileFace = (value: number): number => value % MISSED_OFFSET;

export function tileLook(value: number, hand: readonly number[]): TileLook {
  if (!value) return 'back';
  return hand.includes(value) ? 'hit' : 'missed';
}
