/*
 * Checks how `PlayedCards` draws wild cards, and that its bomb animation leaves alone whatever has
 * taken the cards' place.
 */
import { expect, test } from 'vitest';
import { Node } from '../../engine/Node.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { firstIdOf, heartOf, valueOfCard } from '../rules/cardIds.ts';
import { PlayedCards, shownId } from './PlayedCards.ts';

test('a bomb moves only cards, not the text that may have replaced them', () => {
  const place = new Node('place');
  const cards = new PlayedCards(place, 1);
  cards.showRemaining([firstIdOf(10), firstIdOf(11)], []);
  // `cards` still holds the removed nodes, so `blowUp` has to skip them by `isValid`.
  place.removeChildren();
  const text = place.add(new Node('text').setPosition(-90, 0));

  cards.blowUp();
  // The animation takes 0.12 + 0.2 + 0.25 = 0.57 s, so these frames run past its end.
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

test('wild cards are marked in a play', () => {
  const place = new Node('place');
  const cards = [valueOfCard(6, 'spade'), heartOf(7)].map((paiVal) => ({ paiVal, paifrom: 0 }));
  // A `paifrom` of 0 means that a card stands for itself, so only the second one gets the `lai`
  // mark.
  cards[1]!.paifrom = valueOfCard(6, 'heart');
  new PlayedCards(place, 1).lay({ res: 212, cards, main: 2, follows: false }, []);
  expect(place.children.map((card) => !!card.child('lai'))).toEqual([true, false]);
});
