import type { TableRows } from '../resources.ts';

/** Rewards for places in the boat race. */
// biome-ignore format: a table
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  { reward_id: 5141, reward_name: '前三名奖励', reward_info: '200钻石+5万金币', reward_icon: 'art://item-box-closed', prop_ids: [1, 2], prop_nums: [200, 50000] },
  { reward_id: 5142, reward_name: '上榜奖励', reward_info: '2万金币', reward_icon: 'art://item-gift', prop_ids: [2], prop_nums: [20000] },
];
