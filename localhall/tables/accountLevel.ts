import { FunctionType } from '../../src/core/config/FunctionType.ts';
import type { TableRows } from '../resources.ts';

const { town, town_medal, town_pet } = FunctionType;

const all = [town, town_medal, town_pet];
/** The levels from 9 on. Every second one has a reward. */
const higher = Array.from({ length: 12 }, (_, at) => {
  const level = 9 + at;
  const gifts = at % 2 ? { items: [1, 901], num: [10 * level, 2] } : { items: [], num: [] };
  return { level, exp: 3000 + 1000 * (at + 1) + 100 * at * at, funcUnlock: all, unlockDes: '', ...gifts, tips_type: 2 };
});

/**
 * `exp` is the experience needed for a level, `items` with `num` its free reward, and `goods_id` a pack that is sold
 * from then on. `funcUnlock` also lists what earlier levels have unlocked.
 */
// biome-ignore format: a table
export const accountLevel: TableRows<'accountLevel'> = {
  id: 'level',
  rows: [
    { level: 1, exp: 0, funcUnlock: [], unlockDes: '', items: [], num: [] },
    { level: 2, exp: 100, funcUnlock: [], unlockDes: '', items: [2], num: [2000], tips_type: 2 },
    { level: 3, exp: 300, funcUnlock: [town, town_medal], unlockDes: '小镇', items: [2, 7], num: [3000, 5], tips_type: 2 },
    { level: 4, exp: 600, funcUnlock: [town, town_medal], unlockDes: '', items: [], num: [] },
    { level: 5, exp: 1000, funcUnlock: [town, town_medal], unlockDes: '', items: [1, 20002], num: [50, 1], tips_type: 1, goods_id: 391 },
    { level: 6, exp: 1500, funcUnlock: all, unlockDes: '小镇宠物', items: [901], num: [3], tips_type: 2 },
    { level: 7, exp: 2200, funcUnlock: all, unlockDes: '', items: [2], num: [10000], tips_type: 2 },
    { level: 8, exp: 3000, funcUnlock: all, unlockDes: '', items: [1, 20003], num: [100, 1], tips_type: 1, goods_id: 392 },
    ...higher,
  ],
};
