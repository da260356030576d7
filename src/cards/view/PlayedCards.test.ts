import { expect, test } from 'vitest';
import { Node } from '../../engine/Node.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { firstIdOf, heartOf, valueOfCard } from '../rules/cardIds.ts';
import { PlayedCards, shownId } from './PlayedCards.ts';

test('a bomb moves only cards, not the text that may have replaced them', () => {
  const place = new Node('place');
  const cards = new PlayedCards(place, 1);
  cards.showRemaining([firstIdOf(10), firstIdOf(11)], []);
  place.removeChildren();
  const text = place.add(new Node('text').setPosition(-90, 0));

  cards.blowUp();
  for (let second = 0; second < 3; second++) scheduler.frame(1);
  expect(text.x).toBe(-90);
});

test.each([
  [7, heartOf(7)],
  [10, valueOfCard(10, 'spade')],
])('a wild seven of hearts that is played as a %i is shown as card %i', (face, shownValue) => {
  const card = { paiVal: heartOf(7), paifrom: valueOfCard(face, 'spade') };
  expect(shownId(card)).toBe(firstIdOf(shownValue));
});
