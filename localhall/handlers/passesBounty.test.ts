import { expect, test } from 'vitest';
import { useClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { bountyTasks, events } from './passesBounty.ts';

const DAY = 86_400_000;

test('hands count for the tasks of the bounty pass, and a new day begins anew', () => {
  // A Thursday: the week goes on.
  const time = useClock(new VirtualClock(new Date(2026, 9, 8, 12).getTime()));
  const hall = new HallServer();
  const player = hall.players.make('guest', 'a');
  const progress = (group: number) => bountyTasks(player, group).map((task) => task.progress);
  expect([progress(1), progress(2)]).toEqual([
    [1, 0, 0, 0, 0],
    [1, 0, 0, 0, 0],
  ]);
  for (const score of [-5, 5]) events.played!(hall, player, {} as never, score);
  expect([progress(1), progress(2)]).toEqual([
    [1, 2, 1, 0, 0],
    [1, 2, 1, 0, 0],
  ]);
  time.advance(DAY);
  expect([progress(1), progress(2)]).toEqual([
    [1, 0, 0, 0, 0],
    [2, 2, 1, 0, 0],
  ]);
  time.advance(3 * DAY);
  expect(progress(2)).toEqual([1, 0, 0, 0, 0]);
});
