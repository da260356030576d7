import { countsOf, jokersIn, rankOf, SUITED } from './codes.ts';

const PAIR_COUNT = 7;
/** Maximum number of equal tiles in a winning hand without dragons. */
const MAX_EQUAL = 4;

/** Removes `count` tiles of each of the two codes after `code`, or as many as there are. */
export function removeNextTwo(counts: number[], code: number, count: number): void {
  for (const next of [code + 1, code + 2]) counts[next] = Math.max(0, counts[next]! - count);
}

/**
 * Whether the tiles split into runs and triplets with the help of `dragons` dragons. Takes the first fit and never
 * backtracks.
 */
function hasSets(tileCounts: readonly number[], dragons: number): boolean {
  const counts = [...tileCounts];
  let jokers = dragons;
  for (const code of SUITED) {
    // Equal tiles form triplets first. One or two may be left.
    const left = counts[code]! % 3;
    if (!left) continue;
    jokers -= completeSets(counts, code, left);
    if (jokers < 0) return false;
  }

  return true;
}

/**
 * Completes one or two equal tiles (`left`) to runs or a triplet, and removes the higher tiles that the runs use.
 * Returns the number of dragons that this takes.
 */
function completeSets(counts: number[], code: number, left: number): number {
  const [second, third] = [counts[code + 1]!, counts[code + 2]!];
  const missingForRuns = Math.max(0, left - second) + Math.max(0, left - third);

  if (missingForRuns === 0) {
    removeNextTwo(counts, code, left);
    return 0;
  }

  if (left === 2) {
    // One dragon completes two equal tiles either to two runs, if these lack only one tile, or to a triplet.
    if (missingForRuns === 1) removeNextTwo(counts, code, 2);
    return 1;
  }

  // No run starts with a 9, so two dragons complete a single 9 to a triplet.
  if (rankOf(code) === 9) return 2;

  removeNextTwo(counts, code, 1);
  return missingForRuns;
}

/** Whether a hand, including its last tile, consists of sets and a pair. */
export function isCanHupai(hand: readonly number[]): boolean {
  const counts = countsOf(hand);
  const jokers = jokersIn(hand);
  if (!jokers && counts.some((count) => count > MAX_EQUAL)) return false;

  const winsWithPairOfDragons = jokers >= 2 && hasSets(counts, jokers - 2);
  if (winsWithPairOfDragons) return true;

  return SUITED.some((code) => {
    const count = counts[code]!;
    const winsWithPair = count >= 2 && hasSets(counts.with(code, count - 2), jokers);
    if (winsWithPair) return true;

    // The pair can also consist of one tile and a dragon.
    return count >= 1 && jokers >= 1 && hasSets(counts.with(code, count - 1), jokers - 1);
  });
}

/**
 * How many pairs a number of equal tiles makes. A red dragon completes a tile without a partner. More than four tiles
 * still make only two pairs.
 */
export const pairCount = (tileCount: number): number => Math.min(2, Math.ceil(tileCount / 2));

/** Returns how many times four equal tiles make up two of the seven pairs, or null if there aren't seven pairs. */
export function foursInPairs(counts: readonly number[], dragons: number): number | null {
  // Each tile without a partner needs a dragon. The other dragons form pairs of their own.
  const tilesWithoutPartner = counts.filter((count) => count % 2 === 1).length;
  const spareDragons = dragons - tilesWithoutPartner;
  const pairsOfTiles = counts.reduce((sum, count) => sum + pairCount(count), 0);
  const pairs = pairsOfTiles + Math.floor(spareDragons / 2);
  if (spareDragons < 0 || pairs !== PAIR_COUNT) return null;

  // A pair of dragons can stand for a tile that the hand already has a pair of. Then there are four equal tiles.
  const fours = counts.filter((count) => count > 2).length;
  if (!fours && spareDragons > 0) return 1;

  return fours;
}

/** Whether a hand of fourteen tiles is seven pairs. */
export const checkQidui = (hand: readonly number[]): boolean =>
  hand.length === 2 * PAIR_COUNT && foursInPairs(countsOf(hand), jokersIn(hand)) !== null;

export const isWin = (hand: readonly number[]): boolean => checkQidui(hand) || isCanHupai(hand);
