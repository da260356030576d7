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

/** For each suit, the first tiles of the three runs in a dragon, which has all tiles from 1 to 9 of that suit. */
export const DRAGONS: readonly (readonly number[])[] = [10, 21, 32].map((first) => [first, first + 3, first + 6]);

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

/** The most sets that a hand can have. */
const MAX_SETS = 5;

/**
 * How far tiles are on the way to a win. The entry for `n` sets is the sum of what the best `n` groups count: 2 for a
 * complete set and 1 for one that lacks a single tile.
 */
interface Progress {
  withoutPair: readonly number[];
  /** The same if two equal tiles are kept as the pair. The pair counts 1. */
  withPair: readonly number[];
}

const NO_PROGRESS: Progress = {
  withoutPair: Array(MAX_SETS + 1).fill(0),
  withPair: Array(MAX_SETS + 1).fill(0),
};

/** Tiles that form a set or begin one, as offsets from the first tile, and what they count in `Progress`. */
interface Pattern {
  tiles: readonly number[];
  worth: number;
}

const EQUAL_TILES: readonly Pattern[] = [
  { tiles: [0, 0, 0], worth: 2 },
  { tiles: [0, 0], worth: 1 },
];
const EQUAL_TILES_AND_RUNS: readonly Pattern[] = [
  ...EQUAL_TILES,
  { tiles: [0, 1, 2], worth: 2 },
  { tiles: [0, 1], worth: 1 },
  { tiles: [0, 2], worth: 1 },
];

/** Rules that decide which groups, such as runs and pairs, the tiles of one kind can form. */
interface GroupRules {
  hasRuns: boolean;
  /** Whether only 2, 5 and 8 can be the pair. */
  pillars: boolean;
}

/** The progress of each combination of tiles. It is stored, because many hands contain the same combinations. */
const progressCache = new Map<number, Progress>();

/** Games use at most eight tiles of the same value. */
const MAX_COPIES = 8;

/**
 * Returns a number that is unique for these tiles and rules. It starts with a digit above 0, so that tiles of kinds
 * with a different number of values never have the same key.
 */
function cacheKey(tilesLeft: Uint8Array, { hasRuns, pillars }: GroupRules): number {
  let key = 1 + Number(hasRuns) + 2 * Number(pillars);
  for (const count of tilesLeft) key = key * (MAX_COPIES + 1) + count;
  return key;
}

/** Returns the progress of tiles of one kind, such as a suit. `tilesLeft` contains the number of tiles of each value. */
function progressOf(tilesLeft: Uint8Array, rules: GroupRules): Progress {
  const key = cacheKey(tilesLeft, rules);
  const cachedProgress = progressCache.get(key);
  if (cachedProgress) return cachedProgress;

  const progress = computeProgress(tilesLeft, rules);
  progressCache.set(key, progress);
  return progress;
}

/** Tries every group that the first tile can be in, and looks at the remaining tiles in the same way. */
function computeProgress(tilesLeft: Uint8Array, rules: GroupRules): Progress {
  const firstTile = tilesLeft.findIndex((count) => count > 0);
  if (firstTile < 0) return NO_PROGRESS;

  const progressWithout = (tiles: readonly number[]) => {
    for (const offset of tiles) tilesLeft[firstTile + offset]!--;
    const rest = progressOf(tilesLeft, rules);
    for (const offset of tiles) tilesLeft[firstTile + offset]!++;
    return rest;
  };

  // The first tile may be useless.
  const rest = progressWithout([0]);
  const withoutPair = [...rest.withoutPair];
  const withPair = [...rest.withPair];

  for (const { tiles, worth } of rules.hasRuns ? EQUAL_TILES_AND_RUNS : EQUAL_TILES) {
    if (!containsGroup(tilesLeft, firstTile, tiles)) continue;
    const others = progressWithout(tiles);
    for (let sets = 1; sets <= MAX_SETS; sets++) {
      withoutPair[sets] = Math.max(withoutPair[sets]!, worth + others.withoutPair[sets - 1]!);
      withPair[sets] = Math.max(withPair[sets]!, worth + others.withPair[sets - 1]!);
    }
  }

  // `firstTile` counts from 0, so the pillars 2, 5 and 8 are 1, 4 and 7 here.
  const canBePair = !rules.pillars || firstTile % 3 === 1;
  if (canBePair && containsGroup(tilesLeft, firstTile, [0, 0])) {
    const others = progressWithout([0, 0]);
    for (let sets = 0; sets <= MAX_SETS; sets++) {
      withPair[sets] = Math.max(withPair[sets]!, 1 + others.withoutPair[sets]!);
    }
  }

  return { withoutPair, withPair };
}

/** Whether there are enough tiles for a group that begins at `firstTile`. `offsets` are the tiles of its pattern. */
function containsGroup(tilesLeft: Uint8Array, firstTile: number, offsets: readonly number[]): boolean {
  return offsets.every((offset) => {
    const neededCount = offsets.filter((other) => other === offset).length;
    return tilesLeft[firstTile + offset]! >= neededCount;
  });
}

/** Returns the progress of tiles of two kinds together. The sets can be divided between them in any way. */
function combine(a: Progress, b: Progress): Progress {
  const withoutPair = [...NO_PROGRESS.withoutPair];
  const withPair = [...NO_PROGRESS.withPair];
  for (let sets = 0; sets <= MAX_SETS; sets++) {
    for (let setsOfA = 0; setsOfA <= sets; setsOfA++) {
      const setsOfB = sets - setsOfA;
      const plain = a.withoutPair[setsOfA]! + b.withoutPair[setsOfB]!;
      const pairInA = a.withPair[setsOfA]! + b.withoutPair[setsOfB]!;
      const pairInB = a.withoutPair[setsOfA]! + b.withPair[setsOfB]!;
      withoutPair[sets] = Math.max(withoutPair[sets]!, plain);
      withPair[sets] = Math.max(withPair[sets]!, pairInA, pairInB);
    }
  }

  return { withoutPair, withPair };
}

/**
 * Returns how many tiles a hand lacks to win with `sets` sets and a pair: 0 is a win, 1 a ready hand. `wild` is the
 * number of wild tiles, which replace any other and aren't included in `counts`.
 */
export function missingTileCount(counts: Counts, sets: number, wild = 0, pillars = false): number {
  let progress = NO_PROGRESS;
  for (const { first, length, hasRuns } of ALL_TILE_KINDS) {
    const kindProgress = progressOf(counts.subarray(first, first + length), { hasRuns, pillars });
    if (kindProgress === NO_PROGRESS) continue;
    progress = progress === NO_PROGRESS ? kindProgress : combine(progress, kindProgress);
  }

  // A set can begin with any tile, and then lacks two. The pair lacks one.
  const missingAtFirst = 2 * sets + 1;
  return Math.max(0, missingAtFirst - progress.withPair[sets]! - wild);
}

/**
 * Returns how many tiles a hand lacks to win with `sets` sets and a pair, if the sets include the runs that begin with
 * these tiles.
 */
export function missingWithRuns(
  counts: Counts,
  sets: number,
  runStarts: readonly number[],
  { wild = 0, pillars = false },
): number {
  const otherSets = sets - runStarts.length;
  if (otherSets < 0) return Number.POSITIVE_INFINITY;

  const remainingCounts = counts.slice();
  let missingInRuns = 0;
  for (const value of runStarts.flatMap((start) => [start, start + 1, start + 2])) {
    if (remainingCounts[value]) remainingCounts[value]!--;
    else missingInRuns++;
  }

  return Math.max(0, missingInRuns + missingTileCount(remainingCounts, otherSets, 0, pillars) - wild);
}

/** Returns how many pairs a hand lacks for seven pairs. Four equal tiles count as two pairs. */
export function missingPairs(counts: Counts, wild = 0): number {
  const pairs = counts.reduce((sum, count) => sum + Math.floor(count / 2), 0);
  return Math.max(0, 7 - pairs - wild);
}

/** Returns how many tiles a hand lacks to win with `sets` triplets and a pair. */
export function missingTriplets(counts: Counts, sets: number, wild = 0): number {
  // The values of which the hand has most become triplets, and the next one the pair.
  const sizes = [...counts.filter((count) => count > 0)].sort((a, b) => b - a);
  let missing = Math.max(0, 2 - (sizes[sets] ?? 0));
  for (let index = 0; index < sets; index++) missing += Math.max(0, 3 - (sizes[index] ?? 0));
  return Math.max(0, missing - wild);
}
