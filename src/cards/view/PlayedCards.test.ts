import { expect, test } from 'vitest';
import { Node } from '../../engine/Node.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { firstIdOf } from '../rules/cardIds.ts';
import { PlayedCards } from './PlayedCards.ts';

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
