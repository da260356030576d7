import { D, rowsOf } from '../../../core/config/D.ts';
import { type Prop, propsOf } from '../../../services/player/items.ts';

declare module '../../../core/config/D.ts' {
  interface AccountLevelRow {
    /** Of `shopGoods`: the pack that is offered at this level. */
    goods_id?: number;
  }
}

export const allLevels = (): number[] =>
  rowsOf(D.accountLevel)
    .map(({ level }) => level)
    .sort((a, b) => a - b);

export function freeReward(level: number): Prop[] {
  const { items = [], num = [] } = D.accountLevel[level] ?? {};
  return items.map((prop_id, at) => ({ prop_id, prop_num: num[at] ?? 0 }));
}

/** The first level from this one on that gives something for free. */
export const nextFree = (from: number): number | undefined =>
  allLevels().find((level) => level >= from && freeReward(level).length);

/** The first level from this one on whose pack is sold. */
export function nextPack(from: number): { level: number; goods: number } | null {
  const level = allLevels().find((level) => level >= from && D.shopGoods[D.accountLevel[level]?.goods_id ?? 0]);
  return level ? { level, goods: D.accountLevel[level]!.goods_id! } : null;
}

const BUNDLE = 1;

export function packContents(goods: number): Prop[] {
  const { goods_type, goods_reward = 0, goods_nums = 1 } = D.shopGoods[goods] ?? {};
  if (goods_type !== BUNDLE) return [{ prop_id: goods_reward, prop_num: goods_nums }];
  const row = D.rewardConfig[goods_reward];
  return row ? propsOf(row) : [];
}
