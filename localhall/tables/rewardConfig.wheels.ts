import { COINS } from '../items.ts';
import type { TableRows } from '../resources.ts';

/** A prize on a wheel. Each wheel is also a row of this table, and its `prop_ids` are the ids of its prizes. */
const prize = (reward_id: number, reward_name: string, icon: string, item: number, count: number) => ({
  reward_id,
  reward_name,
  reward_icon: `art://item-${icon}`,
  prop_ids: [item],
  prop_nums: [count],
});
const wheel = (reward_id: number, cells: number) => ({
  reward_id,
  prop_ids: Array.from({ length: cells }, (_, at) => reward_id + 1 + at),
  prop_nums: Array.from({ length: cells }, () => 1),
});

export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  wheel(5000, 10),
  prize(5001, '1000金币', 'coin', COINS, 1000),
  prize(5002, '加倍卡', 'card-double', 901, 1),
  prize(5003, '3000金币', 'coin-some', COINS, 3000),
  prize(5004, '5钻石', 'diamond', 1, 5),
  prize(5005, '2个喇叭', 'megaphone', 902, 2),
  prize(5006, '5000金币', 'coin-some', COINS, 5000),
  prize(5007, '2张福券', 'ticket', 904, 2),
  prize(5008, '20钻石', 'diamond-some', 1, 20),
  prize(5009, '1万金币', 'coin-pile', COINS, 10000),
  prize(5010, '88钻石', 'diamond-pile', 1, 88),

  wheel(5020, 8),
  prize(5021, '1000金币', 'coin', COINS, 1000),
  prize(5022, '加倍卡', 'card-double', 901, 1),
  prize(5023, '2000金币', 'coin-some', COINS, 2000),
  prize(5024, '10钻石', 'diamond-some', 1, 10),
  prize(5025, '3000金币', 'coin-some', COINS, 3000),
  prize(5026, '房卡', 'room-card', 903, 1),
  prize(5027, '8000金币', 'coin-pile', COINS, 8000),
  prize(5028, '50钻石', 'diamond-pile', 1, 50),
  // The prizes on the wheel 5020 that the client doesn't show as locked if the player wants no reminder of the next
  // free spin.
  { reward_id: 5030, prop_ids: [5021, 5023, 5025], prop_nums: [1, 1, 1] },
  prize(5031, '2000金币', 'coin-some', COINS, 2000),
  prize(5032, '2张加倍卡', 'card-double', 901, 2),
  prize(5033, '30钻石', 'diamond-some', 1, 30),
];
