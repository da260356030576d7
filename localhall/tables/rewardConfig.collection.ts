import type { TableRows } from '../resources.ts';

/** Rewards for completed groups of tasks. */
// biome-ignore format: a table
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  { reward_id: 5541, reward_name: '新手大礼', reward_icon: 'art://item-gift', prop_ids: [2, 901], prop_nums: [5000, 2] },
  { reward_id: 5542, reward_name: '常客大礼', reward_icon: 'art://item-box-open', prop_ids: [2, 1, 20532], prop_nums: [30000, 50, 1] },
  { reward_id: 5543, reward_name: '高手大礼', reward_icon: 'art://trophy-silver', prop_ids: [2, 1, 901], prop_nums: [20000, 30, 3] },
];
