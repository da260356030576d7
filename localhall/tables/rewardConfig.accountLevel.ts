/*
 * Supplies reward 1602, a level 5 pack with three kinds of items.
 */
import type { TableRows } from '../resources.ts';

export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  { reward_id: 1602, reward_name: '5级礼包', prop_ids: [2, 901, 906], prop_nums: [60000, 5, 3] },
];
