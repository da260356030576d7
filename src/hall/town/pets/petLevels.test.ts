/*
 * Checks that `petTime` treats negative times as zero and turns days into hours: 360,000 seconds
 * are 4 days and 4 hours, so 100 hours.
 */
import { expect, test } from 'vitest';
import { petTime } from './petLevels.ts';

test.each([
  [-1, '00:00:00'],
  [59, '00:00:59'],
  [60, '00:01:00'],
  [3600, '01:00:00'],
  [360_000, '100:00:00'],
])('formats a pet’s remaining power time of %i seconds as %s', (seconds, words) =>
  expect(petTime(seconds)).toBe(words),
);
