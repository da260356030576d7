/*
 * Checks how one player's signed score becomes the list of amounts shown for them. Each case gives
 * the scores of all players at the table and expects one list per player, in the same order.
 */
import { expect, test } from 'vitest';
import { splitPayment } from './splitPayment.ts';

const payment = (...scores: [score: number, isDoubled?: number][]) =>
  scores.map(([real_score, is_double = 0], at) => ({ user_id: at, real_score, is_double }));

// In the doubled case, the win of 100 counts as 50, so the loss of 80 splits into 50 and 30.
test.each([
  ['a player who loses to a single winner pays them the whole amount', payment([-50], [50], [0]), [[-50], [50], []]],
  [
    'the loss of a player who pays two winners is split into one amount for each of them',
    payment([-80], [50], [30]),
    [[-50, -30], [50], [30]],
  ],
  [
    'a card that doubles a win doesn’t change how much the other players pay to each winner',
    payment([-80], [100, 1], [30]),
    [[-50, -30], [100], [30]],
  ],
  [
    'a win that several players pay for is shown as a single amount',
    payment([60], [-20], [-20], [-20]),
    [[60], [-20], [-20], [-20]],
  ],
])('%s', (_, players, expected) => {
  const parts = players.map((player) => splitPayment(player, players).map(({ real_score }) => real_score));
  expect(parts).toEqual(expected);
});
