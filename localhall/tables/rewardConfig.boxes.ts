/*
 * Lists reward rows of two kinds: plain rewards, and boxes whose entries are the ids of other
 * rewards in the same table. A box therefore needs a `content` row for each id that it names.
 */
import type { TableRows } from '../resources.ts';

/**
 * The counts are derived from the contents, so both arrays have the same length: three ids give
 * `[1, 1, 1]`.
 */
const box = (reward_id: number, contents: number[]) => ({
  reward_id,
  prop_ids: contents,
  prop_nums: contents.map(() => 1),
});
/**
 * A single possible content: one piece of one item.
 */
const content = (reward_id: number, item: number) => ({ reward_id, prop_ids: [item], prop_nums: [1] });

/** Additional rewards for winning a certain number of prizes, and the blind boxes with their possible contents. */
// biome-ignore format: a table
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = [
  { reward_id: 5511, reward_info: '1000金币', reward_icon: 'art://item-coin', prop_ids: [2], prop_nums: [1000] },
  { reward_id: 5512, reward_info: '3张加倍卡', reward_icon: 'art://item-card-double', prop_ids: [901], prop_nums: [3] },
  { reward_id: 5513, reward_info: '30钻石', reward_icon: 'art://item-diamond-some', prop_ids: [1], prop_nums: [30] },
  { reward_id: 5514, reward_info: '5万金币', reward_icon: 'art://item-coin-pile', prop_ids: [2], prop_nums: [50000] },
  box(5520, [5521, 5522, 5523]),
  content(5521, 20201), content(5522, 20202), content(5523, 20203),
  box(5530, [5531, 5532, 5533]),
  content(5531, 20401), content(5532, 20541), content(5533, 20542),
];
