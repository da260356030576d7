/*
 * Checks the plays chosen when someone is about to run out of cards, both for leads and for
 * answers to a single.
 */
import { expect, test } from 'vitest';
import { doudizhu, type PlayToBeat } from '../../src/cards/rules/CardGame.ts';
import { formatPlay, parseCards } from '../../src/cards/rules/notation.ts';
import { pokerHandType } from '../../src/cards/rules/patterns.ts';
import { chooseEndgamePlay } from './endgame.ts';
import { Tricks } from './Tricks.ts';

const LANDLORD = 0;

/** A single card that was played on this seat. */
const single = (face: number, site: number): PlayToBeat => ({ res: pokerHandType._1_0, num: 1, minpai: face, site });

// The last two cases differ in seat order. From seat 2, the landlord comes before the partner who
// played the 10, so the 14 blocks the 13. From seat 1, the partner comes first, which means that
// the landlord has already passed.
test.each([
  ['leads the card that nobody can beat, and keeps the other one', 1, null, '5 5 14 | 11 15 | 4 4 13', '15'],
  ['leads a low card for a partner who holds only one', 1, null, '9 9 10 | 5 5 8 12 | 11', '5'],
  ['beats a partner’s card that the landlord’s only card might beat', 2, single(10, 1), '13 | 4 4 | 6 6 7 14', '14'],
  ['spares a partner’s card that the landlord didn’t beat', 1, single(10, 2), '9 | 6 6 7 14 | 4 4 12', undefined],
])('near the end of a hand, a farmer %s', (_, turn, last, hands, expected) => {
  const handIds = hands.split(' | ').map((hand) => parseCards(hand).map(({ val }) => val));
  const tricks = new Tricks(doudizhu, { level: 0, wild: [] }, handIds, turn);
  tricks.last = last;
  const play = chooseEndgamePlay(tricks, (seat) => seat !== LANDLORD);
  expect(play ? formatPlay(play) : undefined).toBe(expected);
});
