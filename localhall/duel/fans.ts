import { suitOf } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { type Counts, countsOf, missingPairs } from '../../src/table/rules/blocks.ts';
import type { Kind, WonHand } from '../../src/table/rules/kinds.ts';

/** A winning hand, with everything else that affects its score in two-player mahjong. */
interface DuelWonHand extends WonHand {
  hasDeclared: boolean;
  flowers: number;
  /** The number of treasure tiles (bonus tiles) in the hand. */
  treasures: number;
}

/** Properties of a hand that determine its patterns. */
interface Shape {
  won: DuelWonHand;
  counts: Counts;
  isPairs: boolean;
  isPure: boolean;
  hasHonours: boolean;
  hasCharacters: boolean;
  /**
   * How many tiles of the characters suit (万) the hand has of each number from 1 to 9; empty if it has melds, winds or
   * dragons.
   */
  run: readonly number[];
}

const WINDS = [1, 2, 3, 4];
const DRAGONS = [5, 6, 7];
const FIRST_CHARACTER = 21;
const GREAT_FANS = 88;
const { OPT_CHI, OPT_AGANG } = Opt_Enum_MJ;

const withAtLeast = (counts: Counts, values: readonly number[], count: number) =>
  values.filter((value) => counts[value]! >= count).length;

/** True if the hand has triplets of all these values but one, and a pair of that one. */
const isLittle = ({ counts }: Shape, values: readonly number[]) =>
  withAtLeast(counts, values, 3) === values.length - 1 && withAtLeast(counts, values, 2) === values.length;

const isRow = (run: readonly number[], minCounts: readonly number[]) =>
  run.length > 0 && minCounts.every((minCount, index) => run[index]! >= minCount);

/** True for seven pairs with consecutive numbers. */
const isRowOfPairs = (run: readonly number[]) =>
  [0, 1, 2].some((start) => run.slice(start, start + 7).filter((count) => count === 2).length === 7);

function isTriplets({ won: { hand, melds }, isPairs }: Shape): boolean {
  const counts = countsOf(hand);
  const pairs = counts.filter((count) => count === 2).length;
  const areSets = melds.every(({ code }) => code !== OPT_CHI) && counts.every((count) => count !== 1 && count !== 4);
  return !isPairs && areSets && pairs === 1;
}

function hiddenTriplets({ hand, melds, selfDrawn }: DuelWonHand): number {
  const last = hand.at(-1);
  const inHand = countsOf(hand).filter((count, value) => count >= 3 && (selfDrawn || value !== last)).length;
  return inHand + melds.filter(({ code }) => code === OPT_AGANG).length;
}

const sumOf = ({ counts }: Shape) =>
  counts.reduce((sum, count, value) => sum + count * (value - FIRST_CHARACTER + 1), 0);

/** The great patterns. With one of them, the patterns in `SHAPE_PATTERNS` no longer count. */
const GREAT_PATTERNS: Record<string, (shape: Shape) => boolean> = {
  大四喜: ({ counts }) => withAtLeast(counts, WINDS, 3) === 4,
  大三元: ({ counts }) => withAtLeast(counts, DRAGONS, 3) === 3,
  九莲宝灯: ({ run }) => isRow(run, [3, 1, 1, 1, 1, 1, 1, 1, 3]),
  四杠子: ({ won }) => won.melds.filter(({ values }) => values.length === 4).length === 4,
  连七对: ({ run, isPairs }) => isPairs && isRowOfPairs(run),
  百万石: (shape) => shape.isPure && !shape.hasHonours && sumOf(shape) >= 100,
  小四喜: (shape) => isLittle(shape, WINDS),
  小三元: (shape) => isLittle(shape, DRAGONS),
  字一色: ({ hasCharacters }) => !hasCharacters,
  四暗刻: (shape) => isTriplets(shape) && hiddenTriplets(shape.won) === 4,
  一色双龙会: ({ run }) => isRow(run, [2, 2, 2, 0, 2, 0, 2, 2, 2]),
};

const SHAPE_PATTERNS: Record<string, [fans: number, fits: (shape: Shape) => boolean]> = {
  清一色: [16, ({ isPure }) => isPure],
  七对: [16, ({ isPairs }) => isPairs],
  碰碰胡: [6, isTriplets],
  混一色: [2, ({ isPure }) => !isPure],
};

function shapeOf(won: DuelWonHand): Shape {
  const { hand, melds } = won;
  const counts = countsOf([...hand, ...melds.flatMap(({ values }) => values)]);
  const hasHonours = counts.slice(0, 8).some(Boolean);
  const hasCharacters = counts.some((count, value) => count > 0 && suitOf(value) > 0);

  const handCounts = countsOf(hand);
  const isPairs = !melds.length && missingPairs(handCounts, 0) === 0;
  const characterCounts = [...handCounts.slice(FIRST_CHARACTER, FIRST_CHARACTER + 9)];
  const run = melds.length || hasHonours ? [] : characterCounts;

  return { won, counts, isPairs, isPure: !hasHonours, hasHonours, hasCharacters, run };
}

/** The patterns of a hand in two-player mahjong, each with its fans. */
export function fansOf(won: DuelWonHand): Kind[] {
  const { flowers, treasures } = won;
  const shape = shapeOf(won);

  const patterns: Kind[] = [];
  for (const [name, matches] of Object.entries(GREAT_PATTERNS)) {
    if (matches(shape)) patterns.push({ name, times: GREAT_FANS });
  }

  const hasGreatPattern = patterns.length > 0;
  // Listed before the lesser patterns, because the first one is announced.
  if (flowers === 8) patterns.push({ name: '八仙过海', times: GREAT_FANS });

  for (const [name, [times, matches]] of Object.entries(SHAPE_PATTERNS)) {
    if (!hasGreatPattern && matches(shape)) patterns.push({ name, times });
  }

  if (won.selfDrawn && won.afterKong) patterns.push({ name: '杠上开花', times: 4 });
  if (won.lastTile) patterns.push({ name: '海底捞月', times: 4 });
  if (won.hasDeclared) patterns.push({ name: '报听', times: 2 });
  if (won.selfDrawn) patterns.push({ name: '自摸', times: 1 });
  if (treasures > 0) patterns.push({ name: '宝牌', times: 2 * treasures });
  if (flowers > 0 && flowers < 8) patterns.push({ name: '花牌', times: flowers });

  return patterns;
}
