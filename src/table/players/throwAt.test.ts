import { expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { throwAt } from './throwAt.ts';

test('an item is thrown and paid for only once if the player taps again before the server replies', async () => {
  const hall = new FakeHall({ throwItemAtDesk: { ret: 1 } });
  const tap = () => throwAt(2, 177, '');
  expect(await Promise.all([tap(), tap()])).toEqual([true, false]);
  expect(hall.sent).toHaveLength(1);

  expect(await tap()).toBe(true);
});
