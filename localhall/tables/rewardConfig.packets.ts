import type { TableRows } from '../resources.ts';

/** The contents of the lucky bags. */
// biome-ignore format: a table
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  { reward_id: 5501, reward_name: '红福袋', reward_icon: 'art://item-lucky-bag-red', prop_ids: [2, 901], prop_nums: [2000, 1] },
  { reward_id: 5502, reward_name: '蓝福袋', reward_icon: 'art://item-lucky-bag-blue', prop_ids: [2, 902], prop_nums: [4000, 1] },
  { reward_id: 5503, reward_name: '绿福袋', reward_icon: 'art://item-lucky-bag-green', prop_ids: [2, 1, 903], prop_nums: [6000, 10, 1] },
];
