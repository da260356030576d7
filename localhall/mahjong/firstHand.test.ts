import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { deskOf } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { openDesk } from '../handlers/coinDesks.ts';

const DUEL_ROOM = 2301;

test('the first hand of a new player is arranged against a bot, but never against another player', () => {
  setClock(new VirtualClock());

  const hall = new HallServer();
  const [one, other] = ['a', 'b'].map((account) => hall.players.createPlayer('guest', account));
  const isArranged = [[one!, other!], [one!]].map((players) => {
    openDesk(hall, DUEL_ROOM, players);
    const desk = deskOf(hall, one!)!;
    const { wall } = desk.game as any;
    desk.stop();
    return !!wall.draws;
  });
  expect(isArranged).toEqual([false, true]);
});
