import { BIG_JOKER, type CardId, faceOf, SMALL_JOKER, suitOf } from '../../src/cards/rules/cardIds.ts';

/**
 * Multipliers by pattern: none, a pair, one joker, a straight, three of a kind, one suit, both jokers, a straight in
 * one suit.
 */
const BONUS_MULTIPLIERS = [1, 2, 2, 3, 3, 3, 4, 4];

export interface BottomBonus {
  /** The number of the pattern that the three bottom cards form; 0 for none. */
  pattern: number;
  times: number;
}

export function bottomBonus(cards: readonly CardId[]): BottomBonus {
  const faces = cards.map(faceOf).sort((a, b) => a - b);
  const [low, middle, high] = faces as [number, number, number];
  const jokers = faces.filter((face) => face >= SMALL_JOKER).length;
  const isRun = middle === low + 1 && high === low + 2 && high < 15;
  const isFlush = !jokers && new Set(cards.map(suitOf)).size === 1;
  // The most valuable pattern comes first.
  const patterns = [
    { pattern: 7, isFormed: isRun && isFlush },
    { pattern: 6, isFormed: jokers === 2 && high === BIG_JOKER },
    { pattern: 5, isFormed: isFlush },
    { pattern: 4, isFormed: low === high },
    { pattern: 3, isFormed: isRun },
    { pattern: 2, isFormed: jokers === 1 },
    { pattern: 1, isFormed: low === middle || middle === high },
  ];
  const { pattern } = patterns.find(({ isFormed }) => isFormed) ?? { pattern: 0 };
  return { pattern, times: BONUS_MULTIPLIERS[pattern]! };
}
