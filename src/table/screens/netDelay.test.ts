/*
 * Checks the text, color and bars around the 100 ms threshold, just below 500 ms, and beyond the
 * longest delay shown.
 */
import { expect, test } from 'vitest';
import { delayLook } from './netDelay.ts';

test.each([
  [99, '99ms', '#1AE94B', 4],
  [100, '100ms', '#E7CD09', 3],
  [499, '499ms', '#FF0000', 2],
  [700, '640ms', '#BB0000', 1],
])('a network delay of %i ms is shown as "%s" in the color %s with %i lit bars', (delay, words, color, litBars) => {
  expect(delayLook(delay)).toEqual({ words, color, litBars });
});
