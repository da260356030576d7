import type { CardGame } from '../../src/cards/rules/CardGame.ts';
import { type CardId, FIRST_VALUE, idsOf, LAST_VALUE } from '../../src/cards/rules/cardIds.ts';

/** All cards of a game, in an order by chance; `below` gives numbers from 0 on. */
export function shuffledDeck({ packs }: CardGame, below = (end: number) => Math.floor(Math.random() * end)): CardId[] {
  const pack = Array.from({ length: LAST_VALUE - FIRST_VALUE + 1 }, (_, at) => FIRST_VALUE + at);
  const cards = idsOf(Array.from({ length: packs }, () => pack).flat());
  for (let at = cards.length - 1; at > 0; at--) {
    const other = below(at + 1);
    [cards[at], cards[other]] = [cards[other]!, cards[at]!];
  }
  return cards;
}
