import type { TableRows } from '../resources.ts';

/** The rewards behind the cards that players can turn over, one after every few hands. */
// biome-ignore format: a table
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  { reward_id: 331, reward_name: '5万金币', reward_icon: 'art://item-coin-pile', prop_ids: [2], prop_nums: [50000] },
  { reward_id: 332, reward_name: '3000金币', reward_icon: 'art://item-coin-some', prop_ids: [2], prop_nums: [3000] },
  { reward_id: 333, reward_name: '1张福券', reward_icon: 'art://item-ticket', prop_ids: [904], prop_nums: [1] },
  { reward_id: 334, reward_name: '100钻石', reward_icon: 'art://item-diamond-pile', prop_ids: [1], prop_nums: [100] },
  { reward_id: 335, reward_name: '6000金币', reward_icon: 'art://item-coin-some', prop_ids: [2], prop_nums: [6000] },
  { reward_id: 336, reward_name: '2张福券', reward_icon: 'art://item-ticket', prop_ids: [904], prop_nums: [2] },
];
