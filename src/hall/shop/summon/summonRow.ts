import { D } from '../../../core/config/D.ts';
import type { DressCallRow } from '../../../core/state/dress.ts';
import { formatDate } from '../../../core/tools/times.ts';
import type { SummonState } from '../../../core/wire/hall/bag.ts';
import type { GoodsRow } from '../../../ui/shop/goods.ts';

declare module '../../../core/state/dress.ts' {
  interface DressCallRow {
    Callid: number;
    /** The item that pulls cost, and how many of it. */
    cost_item: number;
    cost_num_1: number;
    cost_num_10: number;
    /** For what pulls bring beside their prizes. */
    reward_itemid: number;
    /** What the themed summon brings instead. */
    debris_id: number;
    /** Items that are celebrated on their own. */
    bigreward: number[];
    /** Dresses; the first is the best. */
    preview_reward: number[];
    /** Address of the rules. */
    helpinfo: string;
    /** Of `awardList`: what is exchanged for what pulls bring. */
    page_id: number;
  }
}

export const periodWords = ({ starttime, endtime }: DressCallRow): string => {
  const [start, end] = [starttime, endtime].map((time) => formatDate('M月dd日', time * 1000));
  return `活动时间：${start} ~ ${end}`;
};

export const freeLeft = ({ free_call_num_max, free_call_num }: SummonState): number =>
  Math.max(0, free_call_num_max - free_call_num);

/** How many items are missing for one pull or ten; free pulls pay for one at a time. */
export function shortfall(row: DressCallRow, state: SummonState, pulls: 1 | 10, owned: number): number {
  if (pulls === 1 && freeLeft(state)) return 0;
  return Math.max(0, (pulls === 1 ? row.cost_num_1 : row.cost_num_10) - owned);
}

/** What sells the item that pulls cost. */
export const goodsFor = ({ cost_item }: DressCallRow): GoodsRow | undefined =>
  D.shopGoods[D.itemList[cost_item]?.goodsId ?? 0];
