import { expect, test } from 'vitest';
import { Hall } from '../src/core/wire/hallMessages.ts';
import { beginAnswer, endAnswer, recordGivenItems, storeUntilDelivered } from './missedPushes.ts';
import type { Player } from './Players.ts';

test('items that a request gives to a player are stored until the reply arrives, even if another request is started in the meantime', () => {
  const player = { more: {} } as Player;
  beginAnswer(player);
  recordGivenItems(player, [{ prop_id: 2, prop_num: 50_000 }]);
  beginAnswer(player);
  expect(endAnswer(player)).toEqual(expect.any(Function));
  expect(player.more.missed).toEqual([
    [Hall.rewardReceived.id, { window_type: 0, data: [{ prop_id: 2, prop_num: 50_000 }] }],
  ]);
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
  storeUntilDelivered(player, Hall.rewardReceived, { window_type: 0, data: [coins] });
  endAnswer(player);
  expect(player.more.missed).toEqual(
    [coins, card].map((prop) => [Hall.rewardReceived.id, { window_type: 0, data: [prop] }]),
  );
});
