import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { localDesk } from '../../testing/localDesk.ts';
import { HallServer } from '../HallServer.ts';

test('the first market game of a player who has left before the deal is played by bots', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const { user_id } = hall.players.createPlayer('guest', 'a');
  const desk = localDesk({ gameId: 4119, players: [user_id, 2, 3, 4] }, hall);

  desk.isBot = () => true;
  desk.beginHand();
  time.advance(60_000);
  const { markets } = desk.game as any;
  expect(markets.every(({ hand }: any) => hand.length > 0)).toBe(true);
  desk.stop();
});
