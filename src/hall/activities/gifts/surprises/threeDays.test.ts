/*
 * Tests how `giftDays` turns the current day and the server's four statuses into the states that
 * are shown, and when the grand prize is lost.
 */
import { expect, test } from 'vitest';
import { giftDays } from './threeDays.ts';

const daysAt = (day_num: number, [one, two, three, grand]: readonly number[]) =>
  giftDays({
    user_info: {
      day_num,
      day_one_receive_status: one!,
      day_two_receive_status: two!,
      day_three_receive_status: three!,
      big_reward_receive_statue: grand!,
    },
    prize_confs: [],
  });

// In the second row a day is missed, but the prize isn't lost yet, because day 3 can still be
// played. In the third row day 3 has been claimed, which settles it.
test.each([
  [1, [0, 0, 0, 0], ['play', 'later', 'later', 'later'], false],
  [3, [0, 2, 0, 0], ['missed', 'taken', 'play', 'later'], false],
  [3, [0, 2, 2, 0], ['missed', 'taken', 'taken', 'later'], true],
  [4, [2, 2, 2, 0], ['taken', 'taken', 'taken', 'later'], false],
  [4, [2, 0, 1, 0], ['taken', 'missed', 'open', 'later'], true],
  [4, [2, 2, 2, 1], ['taken', 'taken', 'taken', 'open'], false],
])(
  'on day %i of the three-day gift, the server’s statuses %j show the rewards as %j, and whether a missed day has cost the player the grand prize is %s',
  (day, statuses, states, isLost) => {
    const days = daysAt(day, statuses);
    expect(days.map(({ state }) => state)).toEqual(states);
    expect(days.some((one) => one.isLost)).toBe(isLost);
  },
);

test('returns no rewards before the first day of the three-day gift', () => {
  expect(daysAt(0, [0, 0, 0, 0])).toEqual([]);
  // Details without `user_info` are treated like those of day 0.
  expect(giftDays({ prize_confs: [] })).toEqual([]);
});
