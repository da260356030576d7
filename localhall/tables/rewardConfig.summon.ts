/*
 * Defines reward 14101, which grants one of item 10041 and 1000 of item 2.
 */
import type { TableRows } from '../resources.ts';

export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  { reward_id: 14101, reward_name: '召唤令', prop_ids: [10041, 2], prop_nums: [1, 1000] },
];
