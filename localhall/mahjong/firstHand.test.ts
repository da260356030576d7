/*
 * Checks when a new player gets an arranged first hand, and that this hand can be won by playing
 * like a bot. An arranged hand is recognised by the `draws` of its wall. The second test plays one
 * hand per room on a virtual clock, with the desk moving for the player too.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { localDesk } from '../../testing/localDesk.ts';
import { mahjongRooms } from '../../testing/mahjongRooms.ts';
import { deskOf } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { nextBot, openDesk } from '../handlers/coinDesks.ts';
import type { Player } from '../Players.ts';
import { chooseMove } from './ComputerPlayer.ts';
import { FlowDesk } from './FlowDesk.ts';
import type { MahjongDesk } from './MahjongDesk.ts';
import type { Wall } from './Wall.ts';

const DUEL_ROOM = 2301;

test('the first hand of a new player is arranged against a bot, but never in a tournament or against another player', () => {
  setClock(new VirtualClock());

  const hall = new HallServer();
  const [one, other] = ['a', 'b'].map((account) => hall.players.createPlayer('guest', account));
  const beginInRoom = (players: Player[]) => () => openDesk(hall, DUEL_ROOM, players);
  const beginInTournament = () => {
    localDesk({ gameId: 4040, players: [one!.user_id, nextBot([])], place: { match_entry_id: 1 } }, hall).beginHand();
  };

  // The same player begins all three hands. `countBegunHand` returns before counting the first
  // two, so the third is still their first one.
  const isArranged = [beginInTournament, beginInRoom([one!, other!]), beginInRoom([one!])].map((begin) => {
    begin();
    const desk = deskOf(hall, one!)!;
    const { wall } = desk.game as any;
    desk.stop();
    return !!wall.draws;
  });
  expect(isArranged).toEqual([false, false, true]);
});

/**
 * Plays the first hand of a new player, who makes the same moves as a bot. Returns their score, or null if the hand isn't
 * arranged.
 */
async function playFirstHand(room: number): Promise<number | null> {
  const clock = new VirtualClock();
  setClock(clock);

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'newcomer');
  openDesk(hall, room, [player]);

  const desk = deskOf(hall, player)!;
  const game = desk.game as MahjongDesk;
  const { wall } = game as unknown as { wall: Wall };
  // Where winners play on, another player may win more in the end.
  if (!wall.draws || game instanceof FlowDesk) {
    desk.stop();
    return null;
  }

  const ownSeat = desk.players.indexOf(player.user_id);
  const { chooseBotMove = chooseMove } = wall;
  // The wall's own function is read before it is replaced, because this one would otherwise call
  // itself.
  wall.chooseBotMove = (hand, seat) => (seat === ownSeat ? chooseMove : chooseBotMove)(hand, seat);
  // This has to wait until the desk is open: `firstWall` finds the player's seat by looking for
  // the one that isn't a bot.
  desk.isBot = () => true;

  // Stops at the first result, or after 1200 virtual seconds. Without a result, the last line
  // throws and the test fails.
  for (let second = 0; second < 1200 && !desk.scores.length; second++) await clock.pass(1000);
  desk.stop();
  return desk.scores[0]![ownSeat]!;
}

test('a new player who plays like a bot wins every arranged first hand', async () => {
  const scores = new Map<number, number>();
  for (const [gameId, room] of mahjongRooms) {
    // The rooms are played one after another because each hand replaces the global clock.
    const score = await playFirstHand(room);
    if (score !== null) scores.set(gameId, score);
  }

  // Keeps the test from passing if hardly any hand is arranged.
  expect(scores.size).toBeGreaterThan(10);
  expect([...scores].filter(([, score]) => score <= 0)).toEqual([]);
});
