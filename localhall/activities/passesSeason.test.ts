/*
 * Runs a hall on a virtual clock and checks which season tasks move when a player enters, wins a
 * hand and comes back on later days. Events and the ended hand feed the counters, and `progress`
 * reads them back through the activity's own `data`. The steps build on each other, so their order
 * matters.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import type { SeasonTasks } from '../../src/hall/activities/passes/season/season.ts';
import { deskOf, games } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { openDesk } from '../handlers/coinDesks.ts';
import { activities, kinds } from './passesSeason.ts';

const DAY = 86_400_000;
const [CHEAPEST_ROOM, BLOOD] = [1001, 4041];
const FIVE = 14;

test('season tasks count logins and winning patterns, and start over with the next season', () => {
  // Two days before the season ends.
  const time = setClock(new VirtualClock(new Date(2026, 9, 29, 12).getTime()));
  games[BLOOD] = () => ({ handleRequest: () => {} });

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const [activity] = activities;
  /** The progress of each task that has begun, by task id. */
  const progress = () => {
    const { task_list_1 = [], task_list_2 = [] } = kinds[activity!.act_type]!.data(player, activity!, {
      hall,
      fields: { type: 2 },
    }) as SeasonTasks;
    // Tasks at zero are dropped, so a task absent from an expected object must not have begun.
    const begun = [...task_list_1, ...task_list_2].filter((task) => task.progress);
    return Object.fromEntries(begun.map(({ task_id, progress }) => [task_id, progress]));
  };

  hall.emitPlayerEvent('entered', player);
  expect(progress()).toEqual({ 1: 1, 16: 1 });

  openDesk(hall, CHEAPEST_ROOM, [player]);

  const desk = deskOf(hall, player)!;
  // The pattern '清一色' moves task 13 and the winning tile 14 moves task 14, while task 4, the plain
  // win, must stay at zero.
  desk.wins.set(desk.players.indexOf(player.user_id), {
    times: 4,
    tiles: '',
    names: ['清一色', '自摸'],
    winningTile: FIVE,
  });
  desk.endHand(desk.players.map((uid) => (uid === player.user_id ? 300 : -100)));

  const hardTasks = { 11: 1, 12: 1, 13: 1, 14: 1 };
  expect(progress()).toEqual({ 1: 1, 2: 1, 3: 1, 16: 1, ...hardTasks });

  // October 30: the daily list restarts, which drops tasks 2 and 3, but the monthly list goes on,
  // so task 16 rises to 2.
  time.advance(DAY);
  hall.emitPlayerEvent('newDay', player);
  expect(progress()).toEqual({ 1: 1, 16: 2, ...hardTasks });
  // November 1: the month has changed as well, so tasks 11 to 14 vanish and task 16 falls from 2
  // back to 1.
  time.advance(2 * DAY);
  expect(progress()).toEqual({ 1: 1, 16: 1 });
});
