import { countsOf, JOKER, jokersIn, rankOf, SUITED, suitOf } from './codes.ts';
import { foursInPairs, pairCount, removeNextTwo } from './winCheck.ts';

type Kind = 'run' | 'triplet' | 'pair';

/** Tiles that belong together: a run that starts at `low`, or equal tiles. */
export interface Group {
  kind: Kind;
  /** The suit of the group's tiles; 4 if it consists only of red dragons. */
  suit: number;
  low: number;
  /** The rank that a red dragon (the wild tile) stands for in this group; 0 if none replaces another tile. */
  jokerRank: number;
}

/** One way to split a hand: its sets, then the pair. Seven pairs consist of pairs only. */
export interface Split {
  groups: readonly Group[];
  /** The number of red dragons that no group uses. */
  jokers: number;
}

/** Intermediate state while a hand is being split into sets. */
interface Scan {
  /** The tiles that aren't in a group yet, by code. */
  counts: number[];
  jokers: number;
  groups: Group[];
  /**
   * Runs of two consecutive tiles and a red dragon, which can stand for the tile after them as well as for the one
   * before.
   */
  branches: Group[];
  /** The start of a second solution, in which three triplets take the place of a run. */
  alternative: Scan | null;
}

const createGroup = (kind: Kind, code: number, jokerRank = 0): Group => ({
  kind,
  suit: suitOf(code),
  low: rankOf(code),
  jokerRank,
});
const PAIR_OF_JOKERS = createGroup('pair', JOKER);

/**
 * Splits the tiles into triplets only, with red dragons in place of missing tiles. Returns null if that is impossible.
 */
function splitIntoTriplets(counts: readonly number[], dragons: number): Split | null {
  let jokers = dragons;
  const groups: Group[] = [];
  for (const code of SUITED) {
    let left = counts[code]!;
    for (; left >= 3; left -= 3) groups.push(createGroup('triplet', code));
    if (!left) continue;

    // One or two tiles are left over. Dragons complete them to another triplet.
    const missingTiles = 3 - left;
    jokers -= missingTiles;
    if (jokers < 0) return null;
    groups.push(createGroup('triplet', code, rankOf(code)));
  }

  return { groups, jokers };
}

const startScan = (counts: readonly number[], jokers: number): Scan => ({
  counts: [...counts],
  jokers,
  groups: [],
  branches: [],
  alternative: null,
});

/**
 * Moves the tiles of `scan` into sets, from the lowest tile up: triplets first, then runs. Red dragons replace missing
 * tiles; returns null if there aren't enough.
 */
function splitUpwards(scan: Scan): Scan | null {
  const { counts, groups } = scan;
  for (const code of SUITED) {
    while (counts[code]! >= 3) {
      groups.push(createGroup('triplet', code));
      counts[code]! -= 3;
    }

    // One or two equal tiles may be left over. They become runs if possible; otherwise, dragons complete them.
    const left = counts[code]!;
    if (!left) continue;

    const canFormRuns = counts[code + 1]! >= left && counts[code + 2]! >= left;
    if (canFormRuns) {
      scan.alternative = convertToTriplets(scan, code) ?? scan.alternative;
      for (let run = 0; run < left; run++) groups.push(createGroup('run', code));
      removeNextTwo(counts, code, left);
    } else if (left === 1) {
      completeSingleTile(scan, code);
    } else {
      completePair(scan, code);
    }

    counts[code] = 0;
    if (scan.jokers < 0) return null;
  }

  return scan;
}

/**
 * Completes a single tile with red dragons, which are wild: to a run if one of the next two tiles exists, otherwise to
 * a triplet.
 */
function completeSingleTile(scan: Scan, code: number): void {
  const { counts, groups } = scan;
  const rank = rankOf(code);
  const hasSecond = counts[code + 1]! > 0;
  const hasThird = counts[code + 2]! > 0;

  // No run starts with a 9: the tile two codes later belongs to the next suit.
  const canFormRun = rank !== 9 && (hasSecond || hasThird);
  if (!canFormRun) {
    scan.jokers -= 2;
    groups.push(createGroup('triplet', code, rank));
    return;
  }

  // One dragon is enough, because the hand has two tiles of the run.
  scan.jokers--;
  if (hasThird) {
    // The dragon stands for the tile in the middle.
    groups.push(createGroup('run', code, rank + 1));
  } else if (rank === 8) {
    // Only a 7 completes 8 and 9.
    groups.push(createGroup('run', code - 1, 7));
  } else {
    addOpenRun(scan, code);
  }

  removeNextTwo(counts, code, 1);
}

/**
 * Completes two equal tiles with one red dragon, which is wild. They become two runs if only one tile is missing for
 * that, otherwise a triplet.
 */
function completePair(scan: Scan, code: number): void {
  const { counts, groups } = scan;
  const rank = rankOf(code);
  const [second, third] = [counts[code + 1]!, counts[code + 2]!];
  scan.jokers--;

  // Two runs need two of each of the next two tiles, so three of these four have to exist.
  const lacksOnlyOneTile = rank !== 9 && second > 0 && third > 0 && second + third >= 3;
  if (!lacksOnlyOneTile) {
    groups.push(createGroup('triplet', code, rank));
    return;
  }

  if (second > third) {
    // The third tile of one run is missing.
    groups.push(createGroup('run', code));
    addOpenRun(scan, code);
  } else {
    // The middle tile of one run is missing.
    groups.push(createGroup('run', code, rank + 1), createGroup('run', code));
  }

  removeNextTwo(counts, code, 2);
}

/**
 * Adds a run of two consecutive tiles, followed by a red dragon. Unless the tiles are 1 and 2, the dragon could also
 * come before them.
 */
function addOpenRun({ groups, branches }: Scan, code: number): void {
  const rank = rankOf(code);
  const run = createGroup('run', code, rank + 2);
  if (rank === 1) groups.push(run);
  else branches.push(run);
}

/**
 * Splits a tile and the two after it into three triplets instead of runs. Red dragons replace missing tiles; returns
 * null if there aren't enough.
 */
function convertToTriplets({ counts, jokers, groups, branches }: Scan, first: number): Scan | null {
  const triplets: Group[] = [];
  const otherCounts = [...counts];
  let jokersLeft = jokers;

  for (const code of [first, first + 1, first + 2]) {
    const missingTiles = Math.max(0, 3 - counts[code]!);
    jokersLeft -= missingTiles;
    triplets.push(createGroup('triplet', code, missingTiles ? rankOf(code) : 0));
    otherCounts[code] = Math.max(0, counts[code]! - 3);
  }

  if (jokersLeft < 0) return null;

  return { ...startScan(otherCounts, jokersLeft), groups: [...groups, ...triplets], branches: [...branches] };
}

/**
 * Returns a split for every reading of the runs in `branches`. Each run consists of two tiles and a red dragon, which
 * can stand for the tile at either end: 4, 5 and a dragon are 456 or 345.
 */
function expandBranches({ groups, branches, jokers }: Scan, pair: Group): Split[] {
  let splits: Group[][] = [[...groups, pair]];
  for (const run of branches) {
    const lowerRun = { ...run, low: run.low - 1, jokerRank: run.low - 1 };

    // The order matters, because `fansByReading` stops at the first split without a fan for the winning tile.
    splits = [...splits.map((split) => [run, ...split]), ...splits.toReversed().map((split) => [lowerRun, ...split])];
  }

  return splits.map((split) => ({ groups: split, jokers }));
}

/** Swaps low and high tiles, so that the highest tile becomes the lowest. */
const mirrorCounts = (counts: readonly number[]) => counts.map((_, code) => counts[30 - code] ?? 0);

/** Mirrors a group like `mirrorCounts`. Applied to a mirrored group, this restores the original. */
function mirrorGroup({ kind, suit, low, jokerRank }: Group): Group {
  const highest = kind === 'run' ? low + 2 : low;
  return { kind, suit: 4 - suit, low: 10 - highest, jokerRank: jokerRank ? 10 - jokerRank : 0 };
}

/** Splits the tiles that are left after a pair was taken out. The pair is added to each split. */
function splitsWithPair(pair: Group, counts: readonly number[], jokers: number): Split[] {
  const triplets = splitIntoTriplets(counts, jokers);
  if (triplets) return [{ ...triplets, groups: [...triplets.groups, pair] }];

  const upwards = splitUpwards(startScan(counts, jokers));
  if (!upwards) return [];
  const splits = expandBranches(upwards, pair);

  const withMoreTriplets = upwards.alternative && splitUpwards(upwards.alternative);
  if (withMoreTriplets) splits.push(...expandBranches(withMoreTriplets, pair));

  // Going from the highest tile down can lead to other sets. This is the same as going up through mirrored tiles.
  const mirrored = splitUpwards(startScan(mirrorCounts(counts), jokers));
  if (mirrored) {
    const mirroredSplits = expandBranches(mirrored, mirrorGroup(pair));
    splits.push(...mirroredSplits.map((split) => ({ ...split, groups: split.groups.map(mirrorGroup) })));
  }

  return splits;
}

/** Returns the split into seven pairs, or an empty list if the tiles can't be split that way. */
function splitIntoPairs(counts: readonly number[], dragons: number): Split[] {
  if (foursInPairs(counts, dragons) === null) return [];

  const groups: Group[] = [];
  let jokers = dragons;
  for (const code of SUITED) {
    const count = counts[code]!;
    for (let pair = 0; pair < pairCount(count); pair++) groups.push(createGroup('pair', code));
    if (count % 2) jokers--;
  }

  return [{ groups, jokers }];
}

/** The splits of hands that consist only of red dragons, by the number of tiles. */
const DRAGON_SPLITS: Record<number, Split | undefined> = {
  2: { groups: [PAIR_OF_JOKERS], jokers: 0 },
  5: { groups: [createGroup('triplet', JOKER), PAIR_OF_JOKERS], jokers: 0 },
};

/**
 * Returns the ways to split the tiles into a winning hand, as far as they matter for the score. Some of them occur
 * twice.
 */
export function checkHuCombo(counts: readonly number[], jokers: number): Split[] {
  const heldCodes = SUITED.filter((code) => counts[code]! > 0);
  const splits: Split[] = [];

  for (const code of heldCodes) {
    const count = counts[code]!;
    if (count > 1) {
      const pair = createGroup('pair', code);
      splits.push(...splitsWithPair(pair, counts.with(code, count - 2), jokers));
    } else if (jokers > 0) {
      // A dragon completes the single tile to a pair.
      const pair = createGroup('pair', code, rankOf(code));
      splits.push(...splitsWithPair(pair, counts.with(code, 0), jokers - 1));
    }
  }

  const hasOnlyDragons = !heldCodes.length;
  const dragonSplit = hasOnlyDragons ? DRAGON_SPLITS[jokers] : undefined;
  if (dragonSplit) splits.push(dragonSplit);

  // Two dragons can be the pair if all other tiles form triplets.
  const triplets = jokers >= 2 ? splitIntoTriplets(counts, jokers - 2) : null;
  if (triplets) splits.push({ ...triplets, groups: [...triplets.groups, PAIR_OF_JOKERS] });

  return [...splits, ...splitIntoPairs(counts, jokers)];
}

export const splitsOf = (hand: readonly number[]): Split[] => checkHuCombo(countsOf(hand), jokersIn(hand));
