/*
 * Defines the gift stored under `PHONE_REWARD`, whose counts in `prop_nums` match `prop_ids` by
 * position.
 */
import type { TableRows } from '../resources.ts';
import { PHONE_REWARD } from './globalConfig.profile.ts';

export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  { reward_id: PHONE_REWARD, reward_name: '绑定礼包', prop_ids: [2, 1, 901], prop_nums: [20000, 50, 2] },
];
