/*
 * Sets a virtual clock to a local time and checks that `weekEnd` is the expected number of minutes
 * away, and that `weekOf` rises by one at that moment.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../src/engine/clock.ts';
import { today, weekEnd, weekOf } from './days.ts';
import { seconds } from './Players.ts';

test.each([
  ['at the first moment of Monday, the week lasts another 7 days', [5, 0, 0], 7 * 24 * 60],
  ['at noon on Thursday, the week lasts another 3.5 days', [8, 12, 0], 3.5 * 24 * 60],
  ['at 23:59 on Sunday, the week lasts another minute', [11, 23, 59], 1],
] as const)('%s', (_, [day, hour, minute], left) => {
  // Month 9 is October, and 5 October 2026 is a Monday.
  const time = setClock(new VirtualClock(new Date(2026, 9, day, hour, minute).getTime()));
  const week = weekOf(today());
  expect((weekEnd() - seconds()) / 60).toBe(left);
  time.advance(60_000 * left);
  expect(weekOf(today())).toBe(week + 1);
});
