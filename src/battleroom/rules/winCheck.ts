import { countsOf, JOKER, jokersIn, rankOf, SUITED } from './codes.ts';

const PAIR_COUNT = 7;
/** Maximum number of equal tiles in a winning hand without dragons. */
const MAX_EQUAL = 4;

/**
 * Whether the tiles split into runs and triplets with the help of `dragons` dragons. Takes the first fit and never
 * backtracks.
 */
function hasSets(tileCounts: readonly number[], dragons: number): boolean {
  const counts = [...tileCounts];
  let jokers = dragons;
  for (const code of SUITED) {
    const left = counts[code]! % 3;
    const [second, third] = [counts[code + 1]!, counts[code + 2]!];
    if (!left) continue;
    const removeTiles = (count: number) => {
      for (const next of [code + 1, code + 2]) counts[next] = Math.max(0, counts[next]! - count);
    };
    if (second >= left && third >= left) {
      removeTiles(left);
    } else if (left === 1) {
      const isLast = rankOf(code) === 9;
      jokers -= isLast ? 2 : Number(!second) + Number(!third);
      if (!isLast) removeTiles(1);
    } else {
      // One dragon completes two runs if only one tile is missing, otherwise a triplet.
      const missingTiles = Math.max(0, 2 - second) + Math.max(0, 2 - third);
      jokers--;
      if (missingTiles === 1) removeTiles(2);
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
  const winsWithPair = (code: number, tiles: number, dragons: number) => {
    if (dragons > jokers) return false;
    const rest = counts.with(code, counts[code]! - tiles);
    return hasSets(rest, jokers - dragons);
  };
  const heldCodes = SUITED.filter((code) => counts[code]! > 0);
  return (
    heldCodes.some((code) => (counts[code]! > 1 ? winsWithPair(code, 2, 0) : winsWithPair(code, 1, 1))) ||
    winsWithPair(JOKER, 0, 2) ||
    heldCodes.some((code) => counts[code]! > 1 && winsWithPair(code, 1, 1))
  );
}

/**
 * Returns how many times four equal tiles make up two of the seven pairs, or null if there aren't seven pairs. More
 * than four equal tiles still count as two pairs.
 */
export function foursInPairs(counts: readonly number[], dragons: number): number | null {
  let [jokers, pairs, fours] = [dragons, 0, 0];
  for (const count of counts) {
    jokers -= count % 2;
    pairs += count > 2 ? 2 : Math.ceil(count / 2);
    if (count > 2) fours++;
  }
  if (jokers < 0 || pairs + Math.floor(jokers / 2) !== PAIR_COUNT) return null;
  return fours || Number(jokers > 0);
}

/** Whether a hand of fourteen tiles is seven pairs. */
export const checkQidui = (hand: readonly number[]): boolean =>
  hand.length === 2 * PAIR_COUNT && foursInPairs(countsOf(hand), jokersIn(hand)) !== null;

export const isWin = (hand: readonly number[]): boolean => checkQidui(hand) || isCanHupai(hand);
