/**
 * The first value and the number of values of each kind of tile. Only suits have runs, which are three tiles in
 * sequence.
 */
const TILE_KINDS = [
  { first: 1, length: 7, hasRuns: false },
  { first: 10, length: 9, hasRuns: true },
  { first: 21, length: 9, hasRuns: true },
  { first: 32, length: 9, hasRuns: true },
];
/** The kinds of tiles that sets can be made of, including the animals and signs that only some games have. */
const ALL_TILE_KINDS = [...TILE_KINDS, { first: 56, length: 12, hasRuns: false }];

/** Values of all tiles that sets are usually made of. */
export const PLAIN_VALUES: readonly number[] = TILE_KINDS.flatMap(({ first, length }) =>
  Array.from({ length }, (_, index) => first + index),
);

/** Values of the tiles in the three suits, without winds and dragons. Many games are played with these tiles alone. */
export const SUITED_VALUES: readonly number[] = PLAIN_VALUES.filter((value) => value >= 10);

/**
 * Groups in which tiles follow each other: winds, dragons and each suit. In some games, the tile after one that is
 * turned up is wild.
 */
const CYCLES = [{ first: 1, length: 4 }, { first: 5, length: 3 }, ...TILE_KINDS.slice(1)];

/** Returns the next tile in the same suit, or among the winds or the dragons. The last one is followed by the first. */
export function nextOfKind(value: number): number {
  const { first, length } = CYCLES.find((cycle) => value >= cycle.first && value < cycle.first + cycle.length)!;
  return first + ((value - first + 1) % length);
}

/** How many tiles of each value a hand contains. The index is the tile's value. */
export type Counts = Uint8Array;

/** More than the highest value of a tile. */
const VALUE_LIMIT = 84;

export function countsOf(values: Iterable<number>): Counts {
  const counts = new Uint8Array(VALUE_LIMIT);
  for (const value of values) counts[value]!++;
  return counts;
}

/** One way to split a hand into groups of tiles, described by the number of groups of each kind. */
interface Split {
  /** Number of complete sets, which are runs (three tiles in sequence) or triplets. */
  sets: number;
  /** Number of begun sets, each of which lacks one tile. */
  begunSets: number;
  /** Number of pairs: 0 or 1, because a winning hand needs only one. */
  pairs: number;
}

const EMPTY_SPLIT: Split = { sets: 0, begunSets: 0, pairs: 0 };
const ONE_SET: Split = { ...EMPTY_SPLIT, sets: 1 };
const ONE_BEGUN_SET: Split = { ...EMPTY_SPLIT, begunSets: 1 };
const ONE_PAIR: Split = { ...EMPTY_SPLIT, pairs: 1 };

/**
 * Tiles that form a group, such as a run or a pair. The tiles are given as offsets from the first one. `gain` is what
 * the group adds to the numbers in `Split`.
 */
interface Pattern {
  tiles: readonly number[];
  gain: Split;
}

const EQUAL_TILES: readonly Pattern[] = [
  { tiles: [0, 0, 0], gain: ONE_SET },
  { tiles: [0, 0], gain: ONE_PAIR },
  { tiles: [0, 0], gain: ONE_BEGUN_SET },
  { tiles: [0], gain: EMPTY_SPLIT },
];
const RUNS: readonly Pattern[] = [
  { tiles: [0, 1, 2], gain: ONE_SET },
  { tiles: [0, 1], gain: ONE_BEGUN_SET },
  { tiles: [0, 2], gain: ONE_BEGUN_SET },
];
const EQUAL_TILES_AND_RUNS = [...EQUAL_TILES, ...RUNS];
const sum = (a: Split, b: Split): Split => ({
  sets: a.sets + b.sets,
  begunSets: a.begunSets + b.begunSets,
  pairs: a.pairs + b.pairs,
});

/** Whether the first way to split a hand has at least as many sets, begun sets and pairs as the second one. */
const isAtLeast = (a: Split, b: Split): boolean => a.sets >= b.sets && a.begunSets >= b.begunSets && a.pairs >= b.pairs;

/**
 * Keeps only the best ways to split a hand. Removes those with a second pair, which is useless, and those that have no
 * more sets, begun sets or pairs than another one.
 */
function keepBest(splits: readonly Split[]): Split[] {
  let bestSplits: Split[] = [];
  for (const split of splits) {
    const isUseless = split.pairs > 1 || bestSplits.some((other) => isAtLeast(other, split));
    if (isUseless) continue;

    // The new one may be better than some that were kept so far.
    bestSplits = bestSplits.filter((other) => !isAtLeast(split, other));
    bestSplits.push(split);
  }

  return bestSplits;
}

/** Rules that decide which groups, such as runs and pairs, the tiles of one kind can form. */
interface SplitRules {
  hasRuns: boolean;
  /** Whether only 2, 5 and 8 can be the pair. */
  pillars: boolean;
}

/** The best splits for each combination of tiles. They are stored, because many hands contain the same combinations. */
const splitCache = new Map<number, Split[]>();

/** Games use at most eight tiles of the same value. */
const MAX_COPIES = 8;

/**
 * Returns a number that is unique for these tiles and rules. It starts with a digit above 0, so that tiles of kinds
 * with a different number of values never have the same key.
 */
function cacheKey(tilesLeft: Uint8Array, { hasRuns, pillars }: SplitRules): number {
  const rulesKey = 1 + Number(hasRuns) + 2 * Number(pillars);
  return tilesLeft.reduce((key, count) => key * (MAX_COPIES + 1) + count, rulesKey);
}

/**
 * Returns the best ways to split tiles of one kind, such as a suit. `tilesLeft` contains the number of tiles of each
 * value.
 */
function splitsOf(tilesLeft: Uint8Array, rules: SplitRules): Split[] {
  const key = cacheKey(tilesLeft, rules);
  const cachedSplits = splitCache.get(key);
  if (cachedSplits) return cachedSplits;

  const splits = computeSplits(tilesLeft, rules);
  splitCache.set(key, splits);
  return splits;
}

/** Tries every group that the first tile can be in, and splits the remaining tiles in the same way. */
function computeSplits(tilesLeft: Uint8Array, rules: SplitRules): Split[] {
  const firstTile = tilesLeft.findIndex((count) => count > 0);
  if (firstTile < 0) return [EMPTY_SPLIT];

  // `firstTile` counts from 0, so the pillars 2, 5 and 8 are 1, 4 and 7 here.
  const isPillar = firstTile % 3 === 1;
  const canBePair = !rules.pillars || isPillar;

  const candidates: Split[] = [];
  const patterns = rules.hasRuns ? EQUAL_TILES_AND_RUNS : EQUAL_TILES;
  for (const { tiles, gain } of patterns) {
    const isForbiddenPair = gain.pairs > 0 && !canBePair;
    if (isForbiddenPair || !containsGroup(tilesLeft, firstTile, tiles)) continue;

    // Take the group out while the remaining tiles are split, and put it back for the next pattern.
    for (const offset of tiles) tilesLeft[firstTile + offset]!--;
    for (const rest of splitsOf(tilesLeft, rules)) candidates.push(sum(rest, gain));
    for (const offset of tiles) tilesLeft[firstTile + offset]!++;
  }

  return keepBest(candidates);
}

/** Whether there are enough tiles for a group that begins at `firstTile`. `offsets` are the tiles of its pattern. */
function containsGroup(tilesLeft: Uint8Array, firstTile: number, offsets: readonly number[]): boolean {
  return offsets.every((offset) => {
    const neededCount = offsets.filter((other) => other === offset).length;
    return tilesLeft[firstTile + offset]! >= neededCount;
  });
}

/**
 * Returns how many tiles a hand lacks to win with `sets` sets and a pair: 0 is a win, 1 a ready hand. `wild` is the
 * number of wild tiles, which replace any other and aren't included in `counts`.
 */
export function missingTileCount(counts: Counts, sets: number, wild = 0, pillars = false): number {
  // Split the tiles of each kind, such as a suit, separately.
  let splits: Split[] = [EMPTY_SPLIT];
  for (const { first, length, hasRuns } of ALL_TILE_KINDS) {
    const kindCounts = counts.slice(first, first + length);
    const hasTiles = kindCounts.some((count) => count > 0);
    if (!hasTiles) continue;

    // Combine each way to split these tiles with each way to split those of the earlier kinds.
    const kindSplits = splitsOf(kindCounts, { hasRuns, pillars });
    const combinations = splits.flatMap((split) => kindSplits.map((kindSplit) => sum(split, kindSplit)));
    splits = keepBest(combinations);
  }

  const missingCounts = splits.map((split) => missingInSplit(split, sets));
  return Math.max(0, Math.min(...missingCounts) - wild);
}

/** Returns how many tiles a hand lacks to win with `sets` sets and a pair if its tiles are split in this way. */
function missingInSplit(split: Split, sets: number): number {
  const incompleteSets = Math.max(0, sets - split.sets);
  // A begun set lacks one tile. The others can start with any tile of the hand, and then lack two.
  const begunSets = Math.min(split.begunSets, incompleteSets);
  const otherSets = incompleteSets - begunSets;
  const missingInPair = split.pairs ? 0 : 1;
  return begunSets + 2 * otherSets + missingInPair;
}

/** Returns how many pairs a hand lacks for seven pairs. Four equal tiles count as two pairs. */
export function missingPairs(counts: Counts, wild = 0): number {
  const pairs = counts.reduce((sum, count) => sum + Math.floor(count / 2), 0);
  return Math.max(0, 7 - pairs - wild);
}
