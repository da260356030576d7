import { suitOf } from '../../src/table/board/Board.ts';
import { countsOf } from '../../src/table/rules/blocks.ts';
import { isWin, withoutTiles } from '../../src/table/rules/hand.ts';
import type { Kind, WonHand } from '../../src/table/rules/kinds.ts';

export const DRAGONS = [5, 6, 7];
const FIVES = [14, 36];

/** A won hand. The last tile in `hand` is the winning one. */
interface Won extends Pick<WonHand, 'hand' | 'melds' | 'afterKong' | 'robbedKong'> {
  /** Whether the winning tile was discarded by a player who had just made a kong. */
  afterTheirKong?: boolean;
}

/** The patterns of a won hand, with the most valuable one first. */
export function patternsOf({ hand, melds, afterKong, afterTheirKong, robbedKong }: Won): Kind[] {
  // What the hand and the melds contain together.
  const allValues = [...hand, ...melds.flatMap(({ values }) => values)];
  const allCounts = countsOf(allValues);
  const suits = new Set(allValues.map(suitOf));
  const dragonCounts = DRAGONS.map((value) => allCounts[value]!);
  const dragonTriplets = dragonCounts.filter((count) => count >= 3).length;

  // What the hand alone contains. There is one count for each value in it.
  const winningTile = hand.at(-1)!;
  const handCounts = [...countsOf(hand)].filter((count) => count > 0);
  const pairs = handCounts.filter((count) => count === 2).length;
  const triplets = handCounts.filter((count) => count === 3).length;
  const quads = handCounts.filter((count) => count >= 4).length;
  const isSevenPairs = hand.length === 14 && handCounts.every((count) => count % 2 === 0);
  const isAllTriplets = pairs === 1 && pairs + triplets === handCounts.length;
  const isSingleWait = hand.length === 2;

  const patterns: (Kind | false)[] = [
    dragonTriplets === 3 && { name: '大三元', times: 8 },
    isSevenPairs && { name: `${['', '龙', '双龙', '三龙'][quads]}七对`, times: 4 * 2 ** quads },
    suits.size === 1 && !suits.has(0) && { name: '清一色', times: 4 },
    dragonTriplets === 2 && dragonCounts.includes(2) && { name: '小三元', times: 4 },
    isSingleWait && { name: '手抓一', times: 4 },
    !isSevenPairs && allCounts[winningTile]! >= 4 && equalTilesPattern(winningTile, hand, allValues),
    !isSevenPairs && !isSingleWait && isAllTriplets && { name: '碰碰胡', times: 2 },
    !isSevenPairs && FIVES.includes(winningTile) && isMiddle(hand, winningTile) && { name: '卡五星', times: 2 },
    !!afterKong && { name: '杠上开', times: 2 },
    !!afterTheirKong && { name: '杠上炮', times: 2 },
    !!robbedKong && { name: '抢杠', times: 2 },
  ];
  const foundPatterns = patterns.filter((pattern) => !!pattern).sort((a, b) => b.times - a.times);

  return foundPatterns.length ? foundPatterns : [{ name: '平胡', times: 1 }];
}

/**
 * The pattern for a hand with four or more tiles that equal the winning one. Some games have six copies of each tile.
 * The pattern counts half if some of these tiles are melded.
 */
function equalTilesPattern(winningTile: number, hand: readonly number[], allValues: readonly number[]): Kind {
  const isEqual = (value: number) => value === winningTile;
  const count = allValues.filter(isEqual).length;
  const countName = '四五六'[count - 4];
  // Four equal tiles multiply the win by 4, and each further one doubles that.
  const times = 2 ** (count - 2);

  const isPartlyMelded = count > hand.filter(isEqual).length;
  if (isPartlyMelded) return { name: `明${countName}归`, times: times / 2 };
  return { name: `暗${countName}归`, times };
}

/** Whether the hand wins with this five in the middle of a run. */
function isMiddle(hand: readonly number[], five: number): boolean {
  const run = [five - 1, five, five + 1];
  if (!run.every((value) => hand.includes(value))) return false;
  return isWin(withoutTiles(hand, run), { sevenPairs: false });
}
