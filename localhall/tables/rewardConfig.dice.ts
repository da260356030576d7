/*
 * Lists the rewards of the dice game, using named constants for the two items that recur most
 * among its own. In each row, `prop_ids` and `prop_nums` are parallel arrays, so an item and its
 * count must be added or removed together. Row 5131, for example, gives 10 dice, 3 of item 11103,
 * 50 board coins and 20000 of item 2.
 */
import type { TableRows } from '../resources.ts';

/**
 * The item id of a die; the row names count dice by this item alone, so 5121 is called three dice
 * although it also gives one 11103.
 */
const DIE = 11102;
/**
 * The item id of the coins named in rewards 5103 and 5108.
 */
const BOARD_COIN = 25;

/**
 * Ids from 5101 on are for cells of the dice boards, from 5121 on for their tasks, and from 5131 on for their packs.
 */
// biome-ignore format: a table
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  { reward_id: 5101, reward_name: '起点奖励', reward_icon: 'art://item-gift', prop_ids: [2], prop_nums: [5000] },
  { reward_id: 5102, reward_name: '1000金币', reward_icon: 'art://item-coin', prop_ids: [2], prop_nums: [1000] },
  { reward_id: 5103, reward_name: '5寻宝币', prop_ids: [BOARD_COIN], prop_nums: [5] },
  { reward_id: 5104, reward_name: '加倍卡', prop_ids: [901], prop_nums: [1] },
  { reward_id: 5105, reward_name: '3000金币', reward_icon: 'art://item-coin-some', prop_ids: [2], prop_nums: [3000] },
  { reward_id: 5106, reward_name: '骰子', prop_ids: [DIE], prop_nums: [1] },
  { reward_id: 5107, reward_name: '20钻石', reward_icon: 'art://item-diamond-some', prop_ids: [1], prop_nums: [20] },
  { reward_id: 5108, reward_name: '15寻宝币', prop_ids: [BOARD_COIN], prop_nums: [15] },
  { reward_id: 5121, reward_name: '3个骰子', prop_ids: [DIE, 11103], prop_nums: [3, 1] },
  { reward_id: 5122, reward_name: '2个骰子', prop_ids: [DIE], prop_nums: [2] },
  { reward_id: 5123, reward_name: '3个骰子', prop_ids: [DIE, BOARD_COIN], prop_nums: [3, 10] },
  { reward_id: 5124, reward_name: '5个骰子', prop_ids: [DIE, BOARD_COIN], prop_nums: [5, 20] },
  { reward_id: 5131, reward_name: '扬帆礼包', prop_ids: [DIE, 11103, BOARD_COIN, 2], prop_nums: [10, 3, 50, 20000] },
  { reward_id: 5132, reward_name: '远航礼包', prop_ids: [DIE, 11103], prop_nums: [5, 1] },
];
