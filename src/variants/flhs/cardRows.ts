import { D, rowsOf } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { CARD_KINDS } from './cards.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    flhsskill: CardRow;
    flhscost: CostRow;
  }
}

/** Configuration of a kind of element card. */
interface CardRow {
  flhs_id: number;
  title: string;
  /** Maximum number of these cards that a player can hold, and how many they get at a time. */
  Maximum: number;
  buff_num: number;
  /** By how much the card raises or lowers a payment, in thousandths. */
  buff_up: number;
  buff_down: number;
}

interface CostRow {
  roomid: number;
  /** Currency: 1 for diamonds, 2 for coins. */
  costtype: number;
  costItemCount: number;
}

export const cardRow = (kind: number): CardRow | undefined =>
  rowsOf(D.flhsskill).findLast(({ flhs_id }) => flhs_id === kind);

/** Returns the price of an element card in this room. */
export const costRow = (): CostRow | undefined =>
  rowsOf(D.flhscost).findLast(({ roomid }) => roomid === globalData.goldSiteID);

/** Whether the player has room for another card of at least one kind. */
export const canHoldMore = (heldCounts: readonly number[]): boolean =>
  CARD_KINDS.some((kind) => {
    const { Maximum: maxCount = 0, buff_num: gainedCount = 0 } = cardRow(kind) ?? {};
    return (heldCounts[kind] ?? 0) + gainedCount <= maxCount;
  });
