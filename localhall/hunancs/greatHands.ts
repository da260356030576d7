import { isPillar, suitOf } from '../../src/table/board/Board.ts';
import { countsOf, missingPairs } from '../../src/table/rules/blocks.ts';
import { isWin } from '../../src/table/rules/hand.ts';
import { kindsOf, type WonHand } from '../../src/table/rules/kinds.ts';

/** Names of hands with seven pairs, by how many sets of four equal tiles they contain. */
const SEVEN_PAIRS_NAMES = ['七对', '豪华七对', '双豪华七对', '双豪华七对'];

/**
 * Returns the names of the valuable patterns that a hand forms, such as 清一色 for a single suit. A plain hand has none.
 */
export function greatNames({ hand, melds, wild = [] }: WonHand, isClaimed = false): string[] {
  const plainTiles = hand.filter((value) => !wild.includes(value));
  const jokers = hand.length - plainTiles.length;
  const allTiles = [...plainTiles, ...melds.flatMap(({ values }) => values)];
  const counts = countsOf(plainTiles);
  const names: string[] = [];
  const isSevenPairs = !melds.length && missingPairs(counts, jokers) === 0;

  // A wild tile completes three equal tiles to four.
  if (isSevenPairs) names.push(SEVEN_PAIRS_NAMES[counts.filter((count) => count >= 3).length]!);
  if (allTiles.every(isPillar)) names.push('将将胡');
  // The other patterns only count if the hand consists of sets and a pair, or of seven pairs.
  if (!isWin(hand, { wild })) return names;

  const isAllTriplets = kindsOf({ hand, melds, wild }).some(({ name }) => name === '对对胡');
  if (isAllTriplets) names.push('碰碰胡');

  const suits = new Set(allTiles.map(suitOf));
  if (suits.size === 1) names.push('清一色');
  if (isClaimed && melds.length === 4) names.push('全求人');

  return names;
}
