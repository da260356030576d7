import type { TableRows } from '../resources.ts';

/** The rewards of the three-day gift, and the extras of the surprise offer. */
// biome-ignore format: a table
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  { reward_id: 115001, reward_name: '第一日礼', reward_info: '5000金币', reward_icon: 'art://item-coin-some', prop_ids: [2], prop_nums: [5000] },
  { reward_id: 115002, reward_name: '第二日礼', reward_info: '加倍卡x3+喇叭x1', reward_icon: 'art://item-card-double', prop_ids: [901, 902], prop_nums: [3, 1] },
  { reward_id: 115003, reward_name: '第三日礼', reward_info: '胭脂桌布', reward_icon: 'style://desk-rouge', prop_ids: [20202], prop_nums: [1] },
  { reward_id: 115004, reward_name: '终极大奖', reward_info: '灯市大厅+3万金币', reward_icon: 'art://item-gift', prop_ids: [20401, 2], prop_nums: [1, 30000] },

  { reward_id: 83100, reward_name: '惊喜加赠', prop_ids: [83101, 83102, 83103, 83104], prop_nums: [1, 1, 1, 1] },
  { reward_id: 83101, reward_name: '60钻石', reward_icon: 'art://item-diamond-some', prop_ids: [1], prop_nums: [60] },
  { reward_id: 83102, reward_name: '加倍卡x5', reward_icon: 'art://item-card-double', prop_ids: [901], prop_nums: [5] },
  { reward_id: 83103, reward_name: '喇叭x3', reward_icon: 'art://item-megaphone', prop_ids: [902], prop_nums: [3] },
  { reward_id: 83104, reward_name: '胭脂桌布', reward_icon: 'style://desk-rouge', prop_ids: [20202], prop_nums: [1] },
];
