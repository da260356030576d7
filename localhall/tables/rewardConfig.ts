import type { TableRows } from '../resources.ts';

/**
 * Ids from 101 on are for reaching VIP levels, from 201 on for their daily gifts, from 301 on for rewards named in
 * `globalConfig`, and from 311 on for `guide`. 321 is sold in the shop.
 */
// biome-ignore format: a table
export const rewardConfig: TableRows<'rewardConfig'> = {
  id: 'reward_id',
  rows: [
    { reward_id: 101, reward_name: '贵族2礼包', reward_icon: 'art://item-gift', prop_ids: [2, 901], prop_nums: [20000, 2] },
    { reward_id: 102, reward_name: '贵族3礼包', prop_ids: [2, 901, 20002], prop_nums: [60000, 5, 1] },
    { reward_id: 103, reward_name: '贵族4礼包', prop_ids: [1, 2, 20003], prop_nums: [200, 100000, 1] },
    { reward_id: 104, reward_name: '贵族5礼包', prop_ids: [1, 2, 20004], prop_nums: [500, 300000, 1] },
    { reward_id: 105, reward_name: '高级贵族礼包', prop_ids: [1, 2, 901], prop_nums: [500, 300000, 10] },
    { reward_id: 201, reward_name: '1000金币', reward_icon: 'art://item-coin', prop_ids: [2], prop_nums: [1000] },
    { reward_id: 202, reward_name: '5000金币、加倍卡', reward_icon: 'art://item-coin-pile', prop_ids: [2, 901], prop_nums: [5000, 1] },
    { reward_id: 301, reward_name: '认证礼包', prop_ids: [2, 1, 901], prop_nums: [10000, 20, 2] },
    { reward_id: 302, reward_name: '合并礼包', prop_ids: [2, 1], prop_nums: [50000, 100] },
    { reward_id: 303, reward_name: '新手礼包', prop_ids: [2, 901], prop_nums: [8000, 3] },
    { reward_id: 304, reward_name: '首局礼包', prop_ids: [2, 1], prop_nums: [20000, 30] },
    { reward_id: 305, reward_name: '神秘宝箱', reward_icon: 'art://item-box-closed', prop_ids: [2], prop_nums: [20000] },
    { reward_id: 311, reward_name: '金币', reward_info: '5000', reward_icon: 'art://item-coin', prop_ids: [2], prop_nums: [5000] },
    { reward_id: 312, reward_name: '加倍卡', reward_info: '1张', reward_icon: 'art://item-card-double', prop_ids: [901], prop_nums: [1] },
    { reward_id: 313, reward_name: '金币', reward_info: '2万', reward_icon: 'art://item-coin-pile', prop_ids: [2], prop_nums: [20000] },
    { reward_id: 314, reward_name: '加倍卡', reward_info: '2张', reward_icon: 'art://item-card-double', prop_ids: [901], prop_nums: [2] },
    { reward_id: 321, reward_name: '超值礼包', reward_icon: 'art://item-gift', prop_ids: [2, 901], prop_nums: [200000, 2] },
  ],
};
