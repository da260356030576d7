import type { CardGame } from '../../src/cards/rules/CardGame.ts';
import { type CardId, idsOf } from '../../src/cards/rules/cardIds.ts';

/** All cards of a game, in an order by chance; `below` gives numbers from 0 on. */
export function shuffledDeck({ pack }: CardGame, below = (end: number) => Math.floor(Math.random() * end)): CardId[] {
  const cards = idsOf(pack);
  for (let at = cards.length - 1; at > 0; at--) {
    const other = below(at + 1);
    [cards[at], cards[other]] = [cards[other]!, cards[at]!];
  }
  return cards;
}
