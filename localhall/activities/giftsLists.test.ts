/*
 * Checks that buying the free pack of each list lowers that activity's waiting count from 1 to 0.
 */
import { expect, test } from 'vitest';
import { HallServer } from '../HallServer.ts';
import { waitingFor } from '../handlers/activities.ts';

test.each([
  ['等级礼包', 1857, 57001],
  ['门槛直通车', 1855, 54005],
  ['超值大礼', 1904, 104001],
])('the free pack in %s counts for the red dot until the player has taken it', (_, actId, goods_id) => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  // The activity must stay in the list with a count of 0, or reading `count` would throw after the
  // purchase.
  const waitingCount = () => waitingFor(player).find(({ act_id }) => act_id === actId)!.count;

  const before = waitingCount();
  hall.handlers.buyGoods!({ hall, player, fields: { goods_id } } as never);
  expect([before, waitingCount()]).toEqual([1, 0]);
});
