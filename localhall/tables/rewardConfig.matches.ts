import type { TableRows } from '../resources.ts';

/**
 * Ids from 601 on are for final ranks. Those up to 604 pay out what eight players pay, 1000 coins each, because players
 * can enter any number of these tournaments. The next four do the same for a fee of 10,000 coins. 620 lists the prizes
 * of the wheel that players spin after they have won a round; the prizes are the rows after it.
 */
// biome-ignore format: a table
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  { reward_id: 601, reward_name: '冠军奖励', prop_ids: [2, 904], prop_nums: [4000, 2] },
  { reward_id: 602, reward_name: '亚军奖励', prop_ids: [2, 904], prop_nums: [2000, 1] },
  { reward_id: 603, reward_name: '季军奖励', prop_ids: [2], prop_nums: [1000] },
  { reward_id: 604, reward_name: '参与奖励', prop_ids: [2], prop_nums: [200] },
  { reward_id: 605, reward_name: '冠军奖励', prop_ids: [2, 904], prop_nums: [40000, 2] },
  { reward_id: 606, reward_name: '亚军奖励', prop_ids: [2, 904], prop_nums: [20000, 1] },
  { reward_id: 607, reward_name: '季军奖励', prop_ids: [2], prop_nums: [10000] },
  { reward_id: 608, reward_name: '参与奖励', prop_ids: [2], prop_nums: [2000] },
  { reward_id: 611, reward_name: '冠军奖励', prop_ids: [2, 1, 904, 901, 903, 902], prop_nums: [200000, 500, 20, 5, 3, 2] },
  { reward_id: 612, reward_name: '亚军奖励', prop_ids: [2, 1, 904], prop_nums: [100000, 200, 10] },
  { reward_id: 613, reward_name: '季军奖励', prop_ids: [2, 904], prop_nums: [50000, 5] },
  { reward_id: 614, reward_name: '参与奖励', prop_ids: [901], prop_nums: [1] },
  { reward_id: 620, reward_name: '幸运转盘', prop_ids: [621, 622, 623, 624, 625], prop_nums: [1, 1, 1, 1, 1] },
  { reward_id: 621, reward_name: '金币\\n2000', reward_icon: 'art://item-coin', prop_ids: [2], prop_nums: [2000] },
  { reward_id: 622, reward_name: '加倍卡\\n1张', reward_icon: 'art://item-card-double', prop_ids: [901], prop_nums: [1] },
  { reward_id: 623, reward_name: '福券\\n2张', reward_icon: 'art://item-ticket', prop_ids: [904], prop_nums: [2] },
  { reward_id: 624, reward_name: '钻石\\n20', reward_icon: 'art://item-diamond', prop_ids: [1], prop_nums: [20] },
  { reward_id: 625, reward_name: '金币\\n1万', reward_icon: 'art://item-coin-pile', prop_ids: [2], prop_nums: [10000] },
];
