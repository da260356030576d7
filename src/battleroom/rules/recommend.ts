import { faceOf } from '../net/cards.ts';
import { codeOf, JOKER, suitOf } from './codes.ts';

/** Recommends three tiles to give away: from the shortest suit, single tiles first. */
export function getArrThree(cards: readonly number[]): number[] {
  const codes = cards.map((card) => codeOf(faceOf(card)));
  const countCodes = (matchesCode: (code: number) => boolean) => codes.filter(matchesCode).length;
  const ratedCards = cards.flatMap((card, index) => {
    const code = codes[index]!;
    if (code === JOKER) return [];
    const suit = suitOf(code);
    return {
      card,
      code,
      suit,
      ofSuit: countCodes((other) => suitOf(other) === suit),
      same: countCodes((other) => other === code),
    };
  });
  ratedCards.sort((a, b) => a.ofSuit - b.ofSuit || a.suit - b.suit || a.same - b.same || a.code - b.code);
  const sortedCards = ratedCards.map(({ card }) => card);
  return (sortedCards.length > 3 ? sortedCards : cards.toReversed()).slice(0, 3);
}
