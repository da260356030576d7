/*
 * Checks when a farmer plays over the other farmer's low single, with the landlord on seat 0.
 */
import { expect, test } from 'vitest';
import { doudizhu } from '../../src/cards/rules/CardGame.ts';
import { formatPlay, parseCards } from '../../src/cards/rules/notation.ts';
import { pokerHandType } from '../../src/cards/rules/patterns.ts';
import { coverFriend } from './coverFriend.ts';
import { Tricks } from './Tricks.ts';

const LANDLORD = 0;

test.each([
  ['beats a partner’s low card before the landlord’s turn', 2, '4 6 9 | 7 8 11 | 9 12 12', '9'],
  ['spares a partner’s low card after the landlord has passed', 1, '4 6 9 | 9 12 12 | 7 8 11', undefined],
  ['keeps a high card when a partner has played a low one', 2, '4 6 9 | 7 8 11 | 12 12 15', undefined],
])('a farmer %s', (_, turn, hands, expected) => {
  const handIds = hands.split(' | ').map((hand) => parseCards(hand).map(({ val }) => val));
  const tricks = new Tricks(doudizhu, { level: 0, wild: [] }, handIds, turn);
  // The farmers sit on seats 1 and 2, so this gives the other one.
  const partner = 3 - turn;
  // Set directly instead of played, so the partner still has three cards, enough for covering to
  // be considered.
  tricks.last = { res: pokerHandType._1_0, num: 1, minpai: 5, site: partner };
  const play = coverFriend(tricks, (seat) => seat !== LANDLORD);
  expect(play ? formatPlay(play) : undefined).toBe(expected);
});
