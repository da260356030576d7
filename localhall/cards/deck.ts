import type { CardGame } from '../../src/cards/rules/CardGame.ts';
import { type CardId, idsOf } from '../../src/cards/rules/cardIds.ts';
import { shuffleArray } from '../../src/core/tools/random.ts';

/**
 * All cards of a game in random order. `below` returns a random number from 0 up to, but not including, its argument.
 */
export const shuffledDeck = ({ pack }: CardGame, below?: (end: number) => number): CardId[] =>
  shuffleArray(idsOf(pack), below);
