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
  /** Its name. */
  Session: string;
  /** Place in the list of rooms, from 1. */
  level: number;
  /** Reward for a single multiple. */
  Base_score: number;
  /** Share of the pool, in hundredths of a percent. */
  Carve_up: number;
  /** What is paid with: 2 coins, otherwise that item. */
  Prop_ID: number;
  /** Price of a game, of its first tile, and by how much each further one is dearer. */
  lead: number;
  initial: number;
  Single_time: number;
  /** So many wins in a row share the pool. */
  ontinuous: number;
}

/** A kind of win, by `maipai_hu_type`. */
export interface WinRow {
  id: number;
  /** Its multiple. */
  huType: number;
  huDesc: string;
}

type Prices = Pick<SessionRow, 'initial' | 'Single_time'>;

export const nextPrice = ({ initial, Single_time }: Prices, bought: number): number => initial + bought * Single_time;

/** Of all tiles bought so far. */
export const costOf = ({ initial, Single_time }: Prices, bought: number): number =>
  bought * initial + (Single_time * bought * (bought - 1)) / 2;

export const shareWords = ({ Carve_up }: Pick<SessionRow, 'Carve_up'>): string => `${Carve_up / 100}%`;

/** A whole number with a comma between each three digits. */
export const formatRewardTxt = (count: number): string => String(Math.trunc(count)).replace(/\B(?=(\d{3})+$)/g, ',');
