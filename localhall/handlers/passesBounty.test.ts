import { expect, test } from 'vitest';
import { useClock, VirtualClock } from '../../src/engine/clock.ts';
import { Counted } from '../Counted.ts';
import { HallServer } from '../HallServer.ts';
import { count, stateOf, TaskType, tasksIn } from '../taskStates.ts';

const DAY = 86_400_000;

test('tasks of the bounty pass begin anew with the day, the week and the season', () => {
  // A Thursday, two days before the season ends.
  const time = useClock(new VirtualClock(new Date(2026, 9, 29, 12).getTime()));
  const player = new HallServer().players.make('guest', 'a');
  const begun = () =>
    [TaskType.BOUNTY_DAY, TaskType.BOUNTY_WEEK, TaskType.BOUNTY_SEASON].map((type) => {
      const hands = tasksIn(type).find(({ requirement }) => requirement === Counted.hands)!;
      return stateOf(player, hands).progress;
    });
  count(player, { [Counted.hands]: 2 });
  const days = [begun()];
  for (const later of [1, 2, 1]) {
    time.advance(later * DAY);
    days.push(begun());
  }
  expect(days).toEqual([
    [2, 2, 2],
    [0, 2, 2],
    [0, 2, 0],
    [0, 0, 0],
  ]);
});
