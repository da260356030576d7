import { expect, test } from 'vitest';
import { splitPayment } from './splitPayment.ts';

const payment = (...scores: [score: number, isDoubled?: number][]) =>
  scores.map(([real_score, is_double = 0], at) => ({ user_id: at, real_score, is_double }));

test.each([
  ['a loss to a single winner goes to that winner', payment([-50], [50], [0]), [[-50], [50], []]],
  ['a loss to two winners is split between them', payment([-80], [50], [30]), [[-50, -30], [50], [30]]],
  ['a win doubled by a card costs the others no more', payment([-80], [100, 1], [30]), [[-50, -30], [100], [30]]],
  ['a win paid by several players stays one amount', payment([60], [-20], [-20], [-20]), [[60], [-20], [-20], [-20]]],
])('%s', (_, players, expected) => {
  const parts = players.map((player) => splitPayment(player, players).map(({ real_score }) => real_score));
  expect(parts).toEqual(expected);
});
