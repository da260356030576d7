import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { localDesk } from '../../testing/localDesk.ts';
import { deskOf } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { nextBot, openDesk } from '../handlers/coinDesks.ts';
import type { Player } from '../Players.ts';

const DUEL_ROOM = 2301;

test('the first hand of a new player is arranged against a bot, but never in a tournament or against another player', () => {
  setClock(new VirtualClock());

  const hall = new HallServer();
  const [one, other] = ['a', 'b'].map((account) => hall.players.createPlayer('guest', account));
  const beginInRoom = (players: Player[]) => () => openDesk(hall, DUEL_ROOM, players);
  const beginInTournament = () => {
    localDesk({ gameId: 4040, players: [one!.user_id, nextBot([])], place: { match_entry_id: 1 } }, hall).beginHand();
  };

  const isArranged = [beginInTournament, beginInRoom([one!, other!]), beginInRoom([one!])].map((begin) => {
    begin();
    const desk = deskOf(hall, one!)!;
    const { wall } = desk.game as any;
    desk.stop();
    return !!wall.draws;
  });
  expect(isArranged).toEqual([false, false, true]);
});
