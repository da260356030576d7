import type { TableRows } from '../resources.ts';

/**
 * The rewards behind the cards that players can turn over, one after every few hands. They are small, because there is
 * no limit per day, even in the lowest rooms.
 */
// biome-ignore format: a table
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  { reward_id: 331, reward_name: '5000金币', reward_icon: 'art://item-coin-pile', prop_ids: [2], prop_nums: [5000] },
  { reward_id: 332, reward_name: '300金币', reward_icon: 'art://item-coin-some', prop_ids: [2], prop_nums: [300] },
  { reward_id: 333, reward_name: '1张福券', reward_icon: 'art://item-ticket', prop_ids: [904], prop_nums: [1] },
  { reward_id: 334, reward_name: '10钻石', reward_icon: 'art://item-diamond-pile', prop_ids: [1], prop_nums: [10] },
  { reward_id: 335, reward_name: '600金币', reward_icon: 'art://item-coin-some', prop_ids: [2], prop_nums: [600] },
  { reward_id: 336, reward_name: '2张福券', reward_icon: 'art://item-ticket', prop_ids: [904], prop_nums: [2] },
];
