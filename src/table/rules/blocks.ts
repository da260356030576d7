/** The first value and the number of values of each kind of tile. Only suits have runs. */
const TILE_KINDS = [
  { first: 1, length: 7, hasRuns: false },
  { first: 10, length: 9, hasRuns: true },
  { first: 21, length: 9, hasRuns: true },
  { first: 32, length: 9, hasRuns: true },
];
/** Some games also have animals and signs. */
const ALL_TILE_KINDS = [...TILE_KINDS, { first: 56, length: 12, hasRuns: false }];

/** Values of all tiles that sets are usually made of. */
export const PLAIN_VALUES: readonly number[] = TILE_KINDS.flatMap(({ first, length }) =>
  Array.from({ length }, (_, index) => first + index),
);

/** The three suits without honours. Many games are played with these alone. */
export const SUITED_VALUES: readonly number[] = PLAIN_VALUES.filter((value) => value >= 10);

/** Returns the next tile in the same suit, or among the winds or the dragons. The last one is followed by the first. */
export function nextOfKind(value: number): number {
  const rows = [[1, 4], [5, 3], ...TILE_KINDS.slice(1).map(({ first, length }) => [first, length])] as [
    number,
    number,
  ][];
  const [first, length] = rows.find(([start, size]) => value >= start && value < start + size)!;
  return first + ((value - first + 1) % length);
}

/** The number of tiles of each value. */
export type Counts = Uint8Array;

export function countsOf(values: Iterable<number>): Counts {
  const counts = new Uint8Array(84);
  for (const value of values) counts[value]!++;
  return counts;
}

/** One way to split tiles: the number of complete sets, of sets that lack one tile, and of pairs (0 or 1). */
type Split = readonly [sets: number, begun: number, pairs: number];

const EMPTY_SPLIT: Split = [0, 0, 0];

/** Offsets of tiles that form a group, and what the group adds to a split. */
const PATTERNS: readonly { tiles: readonly number[]; gain: Split }[] = [
  { tiles: [0, 0, 0], gain: [1, 0, 0] },
  { tiles: [0, 0], gain: [0, 0, 1] },
  { tiles: [0, 0], gain: [0, 1, 0] },
  { tiles: [0], gain: EMPTY_SPLIT },
  { tiles: [0, 1, 2], gain: [1, 0, 0] },
  { tiles: [0, 1], gain: [0, 1, 0] },
  { tiles: [0, 2], gain: [0, 1, 0] },
];
const PATTERNS_WITHOUT_RUNS = PATTERNS.slice(0, 4);

const sum = (a: Split, b: Split): Split => [a[0] + b[0], a[1] + b[1], a[2] + b[2]];

/** Removes splits that another one equals or beats in every number, and those with a second pair, which is useless. */
function keepBest(splits: Split[]): Split[] {
  const bestSplits: Split[] = [];
  for (const split of splits) {
    if (split[2] > 1 || bestSplits.some((other) => other.every((count, i) => count >= split[i]!))) continue;
    bestSplits.splice(
      0,
      bestSplits.length,
      ...bestSplits.filter((other) => other.some((count, i) => count > split[i]!)),
      split,
    );
  }
  return bestSplits;
}

/** Which groups the tiles of one kind can form. */
interface SplitRules {
  hasRuns: boolean;
  /** Whether only 2, 5 and 8 can be the pair. */
  pillars: boolean;
}

/**
 * Cache of splits, by the remaining tiles of one kind. Many hands have the same remainder, so each is split only once.
 */
const splitCache = new Map<number, Split[]>();

function splitsOf(tilesLeft: Uint8Array, rules: SplitRules): Split[] {
  const key = tilesLeft.reduce((sum, count) => sum * 8 + count, Number(rules.hasRuns) + 2 * Number(rules.pillars));
  let splits = splitCache.get(key);
  if (!splits) {
    splits = computeSplits(tilesLeft, rules);
    splitCache.set(key, splits);
  }
  return splits;
}

function computeSplits(tilesLeft: Uint8Array, rules: SplitRules): Split[] {
  const index = tilesLeft.findIndex((count) => count > 0);
  if (index < 0) return [EMPTY_SPLIT];
  const candidates: Split[] = [];
  const canNotBePair = rules.pillars && index % 3 !== 1;
  for (const { tiles, gain } of rules.hasRuns ? PATTERNS : PATTERNS_WITHOUT_RUNS) {
    const hasTiles = tiles.every((tile) => tilesLeft[index + tile]! >= tiles.filter((same) => same === tile).length);
    if (!hasTiles || (canNotBePair && gain[2])) continue;
    for (const tile of tiles) tilesLeft[index + tile]!--;
    for (const rest of splitsOf(tilesLeft, rules)) candidates.push(sum(rest, gain));
    for (const tile of tiles) tilesLeft[index + tile]!++;
  }
  return keepBest(candidates);
}

/**
 * Returns how many tiles a hand lacks to win with `sets` sets and a pair: 0 is a win, 1 a ready hand. `wild` is the
 * number of wild tiles, which replace any other and aren't included in `counts`.
 */
export function missingTileCount(counts: Counts, sets: number, wild = 0, pillars = false): number {
  let splits: Split[] = [EMPTY_SPLIT];
  for (const { first, length, hasRuns } of ALL_TILE_KINDS) {
    const kindSplits = splitsOf(counts.slice(first, first + length), { hasRuns, pillars });
    if (kindSplits[0] !== EMPTY_SPLIT) splits = keepBest(splits.flatMap((a) => kindSplits.map((b) => sum(a, b))));
  }
  const missingCounts = splits.map(([completeSets, begun, pairs]) => {
    const missingSets = Math.max(0, sets - completeSets);
    return 2 * missingSets - Math.min(begun, missingSets) + (pairs ? 0 : 1);
  });
  return Math.max(0, Math.min(...missingCounts) - wild);
}

/** Like `missingTileCount`, but for seven pairs. Four equal tiles count as two pairs. */
export function missingPairs(counts: Counts, wild = 0): number {
  const pairs = counts.reduce((sum, count) => sum + (count >> 1), 0);
  return Math.max(0, 7 - pairs - wild);
}
