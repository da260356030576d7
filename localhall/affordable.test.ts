/*
 * Settles one hand per row between three seats that own 0, 300 and 300 coins.
 */
import { expect, test } from 'vitest';
import { affordableScores } from './affordable.ts';

// In the fourth row, 300 of 700 coins are paid: the wins shrink to 128 and 171, and the coin left
// over makes 172.
test.each([
  ['players who can afford their losses pay them in full', [300, -100, -200], [300, -100, -200]],
  ['a player who can’t afford their loss pays all they have', [600, -100, -500], [400, -100, -300]],
  ['two winners share what a poor player can pay, in proportion to their scores', [200, 400, -600], [100, 200, -300]],
  ['the highest win includes the coins that rounding leaves over', [300, 400, -700], [128, 172, -300]],
  ['a winner gets the whole score if no other player loses anything', [100, 0, 0], [100, 0, 0]],
])('%s', (_, scores, expected) => {
  expect(affordableScores(scores, [0, 300, 300])).toEqual(expected);
});
