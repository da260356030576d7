import { faceOf } from '../net/cards.ts';
import { codeOf, JOKER, suitOf } from './codes.ts';

/** Recommends three tiles to give away: from the shortest suit, single tiles first. */
export function getArrThree(cards: readonly number[]): number[] {
  const codes = cards.map((card) => codeOf(faceOf(card)));
  const count = (isLike: (code: number) => boolean) => codes.filter(isLike).length;
  const rated = cards.flatMap((card, at) => {
    const code = codes[at]!;
    if (code === JOKER) return [];
    const suit = suitOf(code);
    return {
      card,
      code,
      suit,
      ofSuit: count((other) => suitOf(other) === suit),
      same: count((other) => other === code),
    };
  });
  rated.sort((a, b) => a.ofSuit - b.ofSuit || a.suit - b.suit || a.same - b.same || a.code - b.code);
  const plain = rated.map(({ card }) => card);
  return (plain.length > 3 ? plain : cards.toReversed()).slice(0, 3);
}
