/*
 * Checks when throwAt sends a request and when it turns the throw down beforehand.
 */
import { expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { setSession } from '../../demo/setSession.ts';
import { throwAt } from './throwAt.ts';

test('an item is thrown and paid for only once if the player taps again before the server replies', async () => {
  const hall = new FakeHall({ throwItemAtDesk: { ret: 1 } });
  const tap = () => throwAt(2, 177, '');
  // The second call finds the first still waiting for its reply, so it returns false without a
  // request.
  expect(await Promise.all([tap(), tap()])).toEqual([true, false]);
  expect(hall.sent).toHaveLength(1);

  expect(await tap()).toBe(true);
});

test('a player who watches friends is told that only players at the table can throw items', async () => {
  const hall = new FakeHall({ throwItemInFriendRoom: { ret: 1 } });
  // With any other status, throwAt would return false before it gets to the message for onlookers.
  setSession({ bfID: 1, bfStatus: BfStatus.playing, mySite: -1 });
  expect(await throwAt(2, 177, '')).toBe(false);
  expect([hall.sent, hall.toasts]).toEqual([[], ['观战无法使用互动功能']]);
});
