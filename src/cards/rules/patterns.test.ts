/*
 * Checks that main cards and kickers are reversed separately, so kickers never move in front of
 * the pattern.
 */
import { expect, test } from 'vitest';
import { inTableOrder, pokerHandType as t } from './patterns.ts';
import { pokerHandAnalyzer } from './pokerHandAnalyzer.ts';

test.each([
  [t._1n0, [3, 4, 5, 6, 7], [7, 6, 5, 4, 3]],
  [t._4_2, [4, 4, 4, 4, 6, 9], [4, 4, 4, 4, 9, 6]],
  [t._3n1, [3, 3, 3, 4, 4, 4, 5, 8], [4, 4, 4, 3, 3, 3, 8, 5]],
])(
  'a play with the pattern code %i is shown from its highest card down, with its kickers on the right',
  (code, sent, laid) => {
    // The split comes from the code and the card count: eight cards of `_3n1` need 6 main cards.
    expect(inTableOrder(sent, pokerHandAnalyzer.getPaiXingNums(code, sent.length))).toEqual(laid);
  },
);
