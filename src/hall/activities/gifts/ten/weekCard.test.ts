/*
 * Checks when a week card expires and which goods are found for its rewards.
 */
import { expect, test } from 'vitest';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';
import { cardExpiry, goodsWithReward } from './weekCard.ts';

const WEEK = 604_800;

// The current time is 1,000,500 in each case. The last card ends at exactly that second and must
// give 0, so a card is no longer valid at its final second.
test.each([
  [0, 0],
  [undefined, 0],
  [1_000_000, 1_000_000 + WEEK],
  ['1000000', 1_000_000 + WEEK],
  [1_000_000 - WEEK + 500, 0],
])('a week card bought at second %s expires at second %i (0: has expired or was never bought)', (create_time, end) => {
  expect(cardExpiry({ shop_id: 1, create_time }, 1_000_500)).toBe(end);
});

test('finds the last bundle that contains the reward of the week card, and ignores single items', () => {
  const row = (goods_id: number, goods_type: number) => ({ goods_id, goods_type, goods_reward: 7 }) as GoodsRow;
  // Rows 1 and 2 both match, so the later one wins; row 3 has the same reward but another type.
  expect(goodsWithReward(7, [row(1, 1), row(2, 1), row(3, 0)])?.goods_id).toBe(2);
  expect(goodsWithReward(8, [row(1, 1)])).toBeUndefined();
});
