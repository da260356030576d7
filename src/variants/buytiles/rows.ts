declare module '../../core/config/D.ts' {
  interface Tables {
    Session: SessionRow;
    gameHu: WinRow;
    drawinghand: { id: number; Brand_type?: number[] };
    Jackpot: { id: number; Winning_multiple: number };
  }
}

/** A room of the buy-tiles game. */
export interface SessionRow {
  id: number;
  /** The room's name. */
  Session: string;
  /** Position in the list of rooms, starting with 1. */
  level: number;
  /** The reward for a multiplier of 1. */
  Base_score: number;
  /** Share of the prize pool, in hundredths of a percent. */
  Carve_up: number;
  /** The currency: 2 for coins, otherwise the id of an item. */
  Prop_ID: number;
  /** The price of a game, the price of its first tile, and how much more each further tile costs. */
  lead: number;
  initial: number;
  Single_time: number;
  /** How many wins in a row it takes to get a share of the pool. */
  ontinuous: number;
}

/** A pattern of winning hands, by its `maipai_hu_type`. */
interface WinRow {
  id: number;
  /** What this pattern adds to the multiplier of a win. */
  huType: number;
  huDesc: string;
}

type Prices = Pick<SessionRow, 'initial' | 'Single_time'>;

export const nextPrice = ({ initial, Single_time }: Prices, boughtCount: number): number =>
  initial + boughtCount * Single_time;

/** The price of all tiles bought so far. */
export const totalCost = ({ initial, Single_time }: Prices, boughtCount: number): number =>
  boughtCount * initial + (Single_time * boughtCount * (boughtCount - 1)) / 2;

export const formatPoolShare = ({ Carve_up }: Pick<SessionRow, 'Carve_up'>): string => `${Carve_up / 100}%`;

/** Formats a number without decimals and with commas, as in "1,234,567". */
export const formatRewardTxt = (count: number): string => String(Math.trunc(count)).replace(/\B(?=(\d{3})+$)/g, ',');
