import { faceOf } from '../net/cards.ts';
import { codeOf, JOKER, suitOf } from './codes.ts';

/**
 * Recommends three tiles to give away in the exchange before the first discard, starting with the shortest suit and,
 * within a suit, with single tiles.
 */
export function getArrThree(cards: readonly number[]): number[] {
  const codes = cards.map((card) => codeOf(faceOf(card)));
  const rateCard = (card: number, index: number) => {
    const code = codes[index]!;
    const suit = suitOf(code);
    const suitSize = codes.filter((other) => suitOf(other) === suit).length;
    const equalTiles = codes.filter((other) => other === code).length;
    return { card, code, suit, suitSize, equalTiles };
  };
  const ratedCards = cards.map(rateCard).filter(({ code }) => code !== JOKER);

  // If there are hardly any other tiles, dragons may have to be given away, too.
  if (ratedCards.length <= 3) return cards.toReversed().slice(0, 3);

  // If two suits are equally short, the order of the suits decides. Within a suit, single tiles come before pairs, and
  // then low tiles before high ones.
  ratedCards.sort(
    (a, b) => a.suitSize - b.suitSize || a.suit - b.suit || a.equalTiles - b.equalTiles || a.code - b.code,
  );

  return ratedCards.slice(0, 3).map(({ card }) => card);
}
