import { D, rowsOf } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { KINDS } from './cards.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    flhsskill: CardRow;
    flhscost: CostRow;
  }
}

interface CardRow {
  flhs_id: number;
  title: string;
  /** Nobody holds more; each one that comes is so many. */
  Maximum: number;
  buff_num: number;
  /** What it adds to a payment, or saves of it, in thousandths. */
  buff_up: number;
  buff_down: number;
}

interface CostRow {
  roomid: number;
  /** 1 diamonds, 2 coins. */
  costtype: number;
  costItemCount: number;
}

export const cardRow = (kind: number): CardRow | undefined =>
  rowsOf(D.flhsskill).findLast(({ flhs_id }) => flhs_id === kind);

/** What a card costs in this room. */
export const costRow = (): CostRow | undefined =>
  rowsOf(D.flhscost).findLast(({ roomid }) => roomid === globalData.goldSiteID);

/** Whether there is room for one more of any kind. */
export const hasRoom = (held: readonly number[]): boolean =>
  KINDS.some((kind) => {
    const { Maximum = 0, buff_num = 0 } = cardRow(kind) ?? {};
    return (held[kind] ?? 0) <= Maximum - buff_num;
  });
