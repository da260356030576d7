import type { TableRows } from '../resources.ts';

const row = (reward_id: number, prop_ids: number[], prop_nums: number[]) => ({ reward_id, prop_ids, prop_nums });

/** A reward bag for one day of the seven-day pass. */
const bag = (reward_id: number, reward_name: string, icon: string, prop_ids: number[], prop_nums: number[]) => ({
  ...row(reward_id, prop_ids, prop_nums),
  reward_name,
  reward_icon: `art://item-${icon}`,
});

/**
 * Ids of the season pass: from 9801 on for levels, from 9811 on for the paid track, from 9831 on for tasks. 9822
 * belongs to the bounty pass. Ids of the seven-day pass: from 9841 on for free bags, from 9851 on for paid bags.
 */
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  row(9801, [2], [3000]),
  row(9802, [901], [1]),
  row(9803, [21], [10]),
  row(9804, [2, 902], [6000, 1]),
  row(9805, [1], [20]),
  row(9811, [2], [12000]),
  row(9812, [21], [30]),
  row(9813, [1], [50]),
  row(9814, [901, 902], [2, 2]),
  row(9815, [2, 21], [30000, 40]),
  row(9816, [1, 21], [80, 60]),
  row(9820, [20203], [1]),
  row(9821, [21, 2], [100, 50000]),
  row(9822, [2, 901], [20000, 2]),
  row(9831, [9898], [30]),
  row(9832, [9898, 2], [60, 2000]),
  row(9833, [9898, 21], [100, 20]),
  bag(9841, '2000金币', 'coin', [2], [2000]),
  bag(9842, '1张加倍卡', 'card-double', [901], [1]),
  bag(9843, '4000金币', 'coin-some', [2], [4000]),
  bag(9844, '2个喇叭', 'megaphone', [902], [2]),
  bag(9845, '6000金币', 'coin-some', [2], [6000]),
  bag(9846, '10钻石', 'diamond', [1], [10]),
  bag(9847, '惊喜礼盒', 'gift', [2, 901], [10000, 2]),
  bag(9851, '20000金币', 'coin-pile', [2], [20000]),
  bag(9852, '30钻石', 'diamond-some', [1], [30]),
  bag(9853, '5张加倍卡', 'card-double', [901], [5]),
  bag(9854, '40000金币', 'coin-pile', [2], [40000]),
  bag(9855, '50钻石', 'diamond-some', [1], [50]),
  bag(9856, '3张房卡', 'room-card', [903], [3]),
  bag(9857, '赏金宝箱', 'box-closed', [1, 2, 901], [100, 60000, 5]),
];
