import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../src/engine/clock.ts';
import { today, weekEnd, weekOf } from './days.ts';
import { seconds } from './Players.ts';

test.each([
  ['Monday, midnight', [5, 0, 0], 7 * 24 * 60],
  ['Thursday, noon', [8, 12, 0], 3.5 * 24 * 60],
  ['Sunday, a minute before midnight', [11, 23, 59], 1],
] as const)('on %s, finds the end of the week', (_, [day, hour, minute], left) => {
  const time = setClock(new VirtualClock(new Date(2026, 9, day, hour, minute).getTime()));
  const week = weekOf(today());
  expect((weekEnd() - seconds()) / 60).toBe(left);
  time.advance(60_000 * left);
  expect(weekOf(today())).toBe(week + 1);
});
