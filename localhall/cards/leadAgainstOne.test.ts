/*
 * Checks the lead against an opponent with one card, comparing only faces, so that the choice of
 * suit doesn't matter.
 */
import { expect, test } from 'vitest';
import { doudizhu, recordsOf } from '../../src/cards/rules/CardGame.ts';
import { idsOf } from '../../src/cards/rules/cardIds.ts';
import { cardsOf } from '../../src/cards/rules/patterns.ts';
import { leadAgainstOne } from './leadAgainstOne.ts';

test.each([
  ['leads a pair rather than a lower single', [6, 9, 9, 11], [9, 9]],
  ['leads the highest single if there is nothing else', [6, 8, 14], [14]],
  ['leads the only card that is left', [6], [6]],
])('chooses a safe lead against an opponent who holds one card: %s', (_, faces, played) => {
  // The four cards of each face have consecutive values.
  const values = faces.map((face, at) => 4 * face - (at % 4));
  // The nines at indexes 1 and 2 become 35 and 34, two different cards of one face.
  const hand = recordsOf(doudizhu, { level: 0, wild: [] }, idsOf(values));
  expect(cardsOf(leadAgainstOne(doudizhu, hand)).map(({ face }) => face)).toEqual(played);
});
