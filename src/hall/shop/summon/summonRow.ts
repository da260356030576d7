import { D } from '../../../core/config/D.ts';
import type { DressCallRow } from '../../../core/state/dress.ts';
import { formatDate } from '../../../core/tools/times.ts';
import type { SummonState } from '../../../core/wire/hall/bag.ts';
import type { GoodsRow } from '../../../ui/shop/goods.ts';

declare module '../../../core/state/dress.ts' {
  interface DressCallRow {
    Callid: number;
    /** The item with which players pay for prize draws, and how many of it one draw and ten draws cost. */
    cost_item: number;
    cost_num_1: number;
    cost_num_10: number;
    /** The item (fragments) that players get from prize draws and can exchange for prizes. */
    reward_itemid: number;
    /** Used instead of `reward_itemid` by the themed summon (a prize draw). */
    debris_id: number;
    /** Items that get a popup of their own when they are drawn. */
    bigreward: number[];
    /** IDs of skins; the first one is the best prize. */
    preview_reward: number[];
    /** Address of the page with the summon's rules. */
    helpinfo: string;
    /** Page of `awardList` with the prizes that players can get in exchange for fragments. */
    page_id: number;
  }
}

/** How many prizes the player can draw at once. */
export type PullCount = 1 | 10;

export function periodText({ starttime, endtime }: DressCallRow): string {
  const formatDay = (seconds: number) => formatDate('M月dd日', seconds * 1000);
  return `活动时间：${formatDay(starttime)} ~ ${formatDay(endtime)}`;
}

export const freePullsLeft = ({ free_call_num_max, free_call_num }: SummonState): number =>
  Math.max(0, free_call_num_max - free_call_num);

/** How many more tokens the player needs for one or ten prize draws. Free draws only apply to single ones. */
export function shortfall(row: DressCallRow, state: SummonState, pulls: PullCount, owned: number): number {
  if (pulls === 1 && freePullsLeft(state)) return 0;
  const cost = pulls === 1 ? row.cost_num_1 : row.cost_num_10;
  return Math.max(0, cost - owned);
}

/**
 * Returns the shop goods that contain the item with which players pay for prize draws, or undefined if there are none.
 */
export const tokenGoodsOf = ({ cost_item }: DressCallRow): GoodsRow | undefined =>
  D.shopGoods[D.itemList[cost_item]?.goodsId ?? 0];
