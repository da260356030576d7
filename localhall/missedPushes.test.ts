/*
 * Checks with bare player objects that a reward is stored once, either by the push that reports it
 * or at the end of the request, and that a resend skips whatever has arrived by then.
 */
import { expect, test, vi } from 'vitest';
import { Hall } from '../src/core/wire/hallMessages.ts';
import type { HallServer } from './HallServer.ts';
import { beginAnswer, endAnswer, recordGivenItems, sendMissedPushes, storeUntilDelivered } from './missedPushes.ts';
import type { Player } from './Players.ts';

test('items that a request gives to a player are stored until the reply arrives, even if another request is started in the meantime', () => {
  const player = { more: {} } as Player;
  beginAnswer(player);
  recordGivenItems(player, [{ prop_id: 2, prop_num: 50_000 }]);
  // The list from the first call must survive this one; starting a new list here would lose the
  // 50,000 recorded above.
  beginAnswer(player);
  expect(endAnswer(player)).toEqual(expect.any(Function));
  expect(player.more.missed).toEqual([
    [Hall.rewardReceived.id, { window_type: 0, data: [{ prop_id: 2, prop_num: 50_000 }] }],
  ]);
  // Both requests share one list, which the first call took and deleted, so nothing is stored
  // twice.
  expect(endAnswer(player)).toBeUndefined();
});

test('items that a push message reports are not reported a second time', () => {
  const player = { more: {} } as Player;
  const [coins, card] = [
    { prop_id: 2, prop_num: 1000 },
    { prop_id: 901, prop_num: 1 },
  ];

  beginAnswer(player);
  recordGivenItems(player, [coins, card]);
  // Removes the recorded item with the same id and amount, so that only the card is left for
  // `endAnswer`.
  storeUntilDelivered(player, Hall.rewardReceived, { window_type: 0, data: [coins] });
  endAnswer(player);
  expect(player.more.missed).toEqual(
    [coins, card].map((prop) => [Hall.rewardReceived.id, { window_type: 0, data: [prop] }]),
  );
});

test('a reward that is still on its way to the player isn’t sent again with the missed ones', () => {
  const player = { more: {} } as Player;
  const [missedReward, newReward] = [1000, 2000].map((prop_num) => ({ data: [{ prop_id: 2, prop_num }] }));
  storeUntilDelivered(player, Hall.rewardReceived, missedReward!);
  const onDelivered = storeUntilDelivered(player, Hall.rewardReceived, newReward!)!;

  // Order matters: the new reward's receipt runs first and discards it, so the resend callback,
  // queued behind it, finds only the missed one.
  const receipts = [onDelivered];
  const connection = { afterDelivery: (callback: () => void) => receipts.push(callback) };
  const push = vi.fn();
  sendMissedPushes({ connectionOf: () => connection, push } as unknown as HallServer, player);
  for (const confirm of receipts) confirm();
  expect(push.mock.calls.map(([, , content]) => content)).toEqual([missedReward]);
});
