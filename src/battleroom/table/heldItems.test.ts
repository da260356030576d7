/*
 * Checks `heldItems` on one bag that mixes kinds, strengths and a used-up item.
 */
import { expect, test } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { heldItems } from './heldItems.ts';

const DAY = 24 * 3600;

test('shows the player’s strongest item of each kind that takes effect without being chosen, and how much of it is left', () => {
  // The spare half day keeps the rounded-down result at 3 days while the test runs.
  const endtime = Math.floor(globalData.getServerTime() / 1000) + 3.5 * DAY;
  const bag = [
    { id: 100301, num: 3 },
    { id: 100304, num: 1 },
    { id: 100302, num: 0 },
    { id: 100307, num: 1, endtime },
    { id: 100136, num: 5 },
    { id: 100134, num: 2 },
    { id: 100401, num: 9 },
  ];

  // The order follows the kinds, not the bag.
  expect(heldItems(bag).map(({ id, caption, left, unit }) => `${id} ${caption}${left}${unit}`)).toEqual([
    '100307 剩余:3天',
    '100304 剩余:永久',
    '100134 四倍暴击:2次',
  ]);
});
