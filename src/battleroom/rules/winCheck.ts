import { countsOf, JOKER, jokersIn, rankOf, SUITED } from './codes.ts';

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
    const [second, third] = [counts[code + 1]!, counts[code + 2]!];
    if (second >= left && third >= left) {
      removeNextTwo(counts, code, left);
    } else if (left === 2) {
      // With one dragon, the two equal tiles become two runs if only one tile is missing for that, otherwise a triplet.
      const missingTiles = Math.max(0, 2 - second) + Math.max(0, 2 - third);
      jokers--;
      if (missingTiles === 1) removeNextTwo(counts, code, 2);
    } else if (rankOf(code) === 9) {
      jokers -= 2;
    } else {
      jokers -= Number(!second) + Number(!third);
      removeNextTwo(counts, code, 1);
    }
    if (jokers < 0) return false;
  }

  return true;
}

/** Whether a hand, including its last tile, consists of sets and a pair. */
export function isCanHupai(hand: readonly number[]): boolean {
  const counts = countsOf(hand);
  const jokers = jokersIn(hand);
  if (!jokers && counts.some((count) => count > MAX_EQUAL)) return false;

  const winsWithoutPair = (code: number, pair: { tiles: number; dragons: number }) => {
    if (pair.dragons > jokers) return false;
    const rest = counts.with(code, counts[code]! - pair.tiles);
    return hasSets(rest, jokers - pair.dragons);
  };

  const winsWithPairOf = (code: number) => winsWithoutPair(code, { tiles: 2, dragons: 0 });
  const winsWithHalfPairOf = (code: number) => winsWithoutPair(code, { tiles: 1, dragons: 1 });

  return (
    winsWithoutPair(JOKER, { tiles: 0, dragons: 2 }) ||
    SUITED.some(
      (code) => (counts[code]! > 1 && winsWithPairOf(code)) || (counts[code]! > 0 && winsWithHalfPairOf(code)),
    )
  );
}

/**
 * How many pairs a number of equal tiles makes. A red dragon completes a tile without a partner. More than four tiles
 * still make only two pairs.
 */
export const pairCount = (tileCount: number): number => Math.min(2, Math.ceil(tileCount / 2));

/** Returns how many times four equal tiles make up two of the seven pairs, or null if there aren't seven pairs. */
export function foursInPairs(counts: readonly number[], dragons: number): number | null {
  let jokers = dragons;
  let pairs = 0;
  let fours = 0;
  for (const count of counts) {
    if (count % 2) jokers--;
    pairs += pairCount(count);
    if (count > 2) fours++;
  }

  if (jokers < 0 || pairs + Math.floor(jokers / 2) !== PAIR_COUNT) return null;
  // Two spare dragons form a second pair of a tile that the hand already has a pair of, so there are four equal tiles.
  if (!fours && jokers > 0) return 1;

  return fours;
}

/** Whether a hand of fourteen tiles is seven pairs. */
export const checkQidui = (hand: readonly number[]): boolean =>
  hand.length === 2 * PAIR_COUNT && foursInPairs(countsOf(hand), jokersIn(hand)) !== null;

export const isWin = (hand: readonly number[]): boolean => checkQidui(hand) || isCanHupai(hand);
