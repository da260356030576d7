import { suitOf } from '../../src/table/board/Board.ts';
import { countsOf, missingPairs } from '../../src/table/rules/blocks.ts';
import { isWin } from '../../src/table/rules/hand.ts';
import { kindsOf, type WonHand } from '../../src/table/rules/kinds.ts';
import { isPillar } from '../../src/variants/hunancs/firstWins.ts';

/** Names of hands with seven pairs, by how many sets of four equal tiles they contain. */
const SEVEN_PAIRS_NAMES = ['七对', '豪华七对', '双豪华七对', '双豪华七对'];

/** Returns the names of a complete hand. A plain hand has none. */
export function greatNames({ hand, melds, wild = [] }: WonHand, isClaimed = false): string[] {
  const plain = hand.filter((value) => !wild.includes(value));
  const allTiles = [...plain, ...melds.flatMap(({ values }) => values)];
  const counts = countsOf(plain);
  const isComplete = isWin(hand, { wild });
  const isSevenPairs = !melds.length && missingPairs(counts, hand.length - plain.length) === 0;
  const names = [
    isSevenPairs && SEVEN_PAIRS_NAMES[counts.filter((count) => count === 4).length],
    allTiles.every(isPillar) && '将将胡',
    isComplete && kindsOf({ hand, melds, wild }).some(({ name }) => name === '对对胡') && '碰碰胡',
    isComplete && new Set(allTiles.map(suitOf)).size === 1 && '清一色',
    isComplete && isClaimed && melds.length === 4 && '全求人',
  ];
  return names.filter((name) => !!name) as string[];
}
