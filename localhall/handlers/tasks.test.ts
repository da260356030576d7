import { expect, test } from 'vitest';
import { useClock, VirtualClock } from '../../src/engine/clock.ts';
import type { Desk } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { taskList } from '../tables/taskList.ts';
import { stateOf } from '../taskStates.ts';
import { events } from './tasks.ts';

const DAY = 86_400_000;
const TO_THE_END = { room: 1001, plan: {} } as Desk;
const WITH_FRIENDS = { room: 0, plan: { areFriends: true } } as Desk;

test('a newcomer has only come in; hands count for what they are, and a new day begins anew', () => {
  // A Thursday: the week goes on.
  const time = useClock(new VirtualClock(new Date(2026, 9, 8, 12).getTime()));
  const hall = new HallServer();
  const player = hall.players.make('guest', 'a');
  const progress = () =>
    [101, 102, 103, 104, 105, 201, 202, 203, 301].map(
      (id) => stateOf(player, taskList.rows.find((row) => row.id === id)!).progress,
    );
  expect(progress()).toEqual([1, 0, 0, 0, 0, 1, 0, 0, 0]);
  for (const score of [-500, 700]) events.played!(hall, player, TO_THE_END, score);
  events.played!(hall, player, WITH_FRIENDS, 9);
  events.competed!(hall, player);
  expect(progress()).toEqual([1, 2, 1, 1, 700, 1, 3, 1, 3]);
  time.advance(DAY);
  expect(progress()).toEqual([1, 0, 0, 0, 0, 2, 3, 1, 3]);
});
