import { BIG_JOKER, type CardId, faceOf, SMALL_JOKER, suitOf } from '../../src/cards/rules/cardIds.ts';

/**
 * Multipliers by pattern: none, a pair, one joker, a straight, three of a kind, one suit, both jokers, a straight in
 * one suit.
 */
const BONUS_MULTIPLIERS = [1, 2, 2, 3, 3, 3, 4, 4];

/** The number of the pattern that the three bottom cards form (0 for none), and its multiplier. */
export function bottomBonus(cards: readonly CardId[]): [bonus: number, times: number] {
  const faces = cards.map(faceOf).sort((a, b) => a - b);
  const [low, middle, high] = faces as [number, number, number];
  const jokers = faces.filter((face) => face >= SMALL_JOKER).length;
  const isRun = middle === low + 1 && high === low + 2 && high < 15;
  const isFlush = !jokers && new Set(cards.map(suitOf)).size === 1;
  const patterns = [
    [7, isRun && isFlush],
    [6, jokers === 2 && high === BIG_JOKER],
    [5, isFlush],
    [4, low === high],
    [3, isRun],
    [2, jokers === 1],
    [1, low === middle || middle === high],
  ] as const;
  const bonus = patterns.find(([, matches]) => matches)?.[0] ?? 0;
  return [bonus, BONUS_MULTIPLIERS[bonus]!];
}
