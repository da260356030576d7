import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { localDesk } from '../../testing/localDesk.ts';
import { HallServer } from '../HallServer.ts';
import { handlers } from '../handlers/activities.ts';
import { OutOfCoins } from './OutOfCoins.ts';

const AT_TABLE = 1000;

test('a player without coins who requests the offer of new coins again is told how long the other players still wait', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const desk = localDesk({ gameId: 401, players: [player.user_id] }, hall);
  const secondsLeft = () => {
    const reply = (handlers.getActivityDetail as any)({ hall, player, fields: { act_id: AT_TABLE } });
    return JSON.parse(reply.act_data).goods_time - time.now() / 1000;
  };
  let isOver = false;
  const broke = new OutOfCoins(desk, { coinsOf: () => 0, eliminate: () => {} });
  broke.register(0);
  broke.wait(() => {
    isOver = true;
  });
  expect(secondsLeft()).toBe(55);
  time.advance(40_000);
  expect([secondsLeft(), isOver]).toEqual([15, false]);
  time.advance(15_000);
  expect([secondsLeft(), isOver]).toEqual([55, true]);
});
