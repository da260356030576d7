import { BIG_JOKER, type CardId, faceOf, SMALL_JOKER, suitOf } from '../../src/cards/rules/cardIds.ts';

export interface BottomBonus {
  /** The number of the pattern that the landlord's three bottom cards form; 0 for none. */
  pattern: number;
  times: number;
}

/** Twos can't be part of a straight. */
const TWO = 15;

/** Rates the three bottom cards. Only their most valuable pattern counts. */
export function bottomBonus(cards: readonly CardId[]): BottomBonus {
  const faces = cards.map(faceOf).sort((a, b) => a - b);
  const [low, middle, high] = faces as [number, number, number];
  const jokers = faces.filter((face) => face >= SMALL_JOKER).length;
  const hasBothJokers = jokers === 2 && high === BIG_JOKER;
  const hasPair = low === middle || middle === high;
  const isThreeOfAKind = low === high;
  const isStraight = middle === low + 1 && high === low + 2 && high < TWO;
  const isFlush = !jokers && new Set(cards.map(suitOf)).size === 1;
  if (isStraight && isFlush) return { pattern: 7, times: 4 };
  if (hasBothJokers) return { pattern: 6, times: 4 };
  if (isFlush) return { pattern: 5, times: 3 };
  if (isThreeOfAKind) return { pattern: 4, times: 3 };
  if (isStraight) return { pattern: 3, times: 3 };
  if (jokers === 1) return { pattern: 2, times: 2 };
  if (hasPair) return { pattern: 1, times: 2 };

  return { pattern: 0, times: 1 };
}
