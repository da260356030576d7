import type { TableRows } from '../resources.ts';

/**
 * Ids from 401 on are for daily sign-ins, tasks and ranks, and ids from 411 on for the festival. 421 gives players some
 * crystals, so that they can try out the rooms of this second currency.
 */
// biome-ignore format: a table
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  { reward_id: 401, reward_name: '1000金币', reward_icon: 'art://item-coin', prop_ids: [2], prop_nums: [1000] },
  { reward_id: 402, reward_name: '加倍卡', reward_icon: 'art://item-card-double', prop_ids: [901], prop_nums: [1] },
  { reward_id: 403, reward_name: '3000金币', reward_icon: 'art://item-coin-some', prop_ids: [2], prop_nums: [3000] },
  { reward_id: 404, reward_name: '10钻石', reward_icon: 'art://item-diamond', prop_ids: [1], prop_nums: [10] },
  { reward_id: 405, reward_name: '5000金币', reward_icon: 'art://item-coin-pile', prop_ids: [2], prop_nums: [5000] },
  { reward_id: 406, reward_name: '2个喇叭', reward_icon: 'art://item-megaphone', prop_ids: [902], prop_nums: [2] },
  { reward_id: 407, reward_name: '豪华礼包', reward_icon: 'art://item-gift', prop_ids: [2, 1, 901], prop_nums: [10000, 20, 3] },
  { reward_id: 411, reward_name: '10灯会令', reward_icon: 'art://item-festival', prop_ids: [37], prop_nums: [10] },
  { reward_id: 412, reward_name: '30灯会令', reward_icon: 'art://item-festival', prop_ids: [37, 2], prop_nums: [30, 2000] },
  { reward_id: 421, reward_name: '穗贝体验金', reward_icon: 'art://item-crystal', prop_ids: [16], prop_nums: [500] },
];
