import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { PLAIN_VALUES } from '../../table/rules/blocks.ts';
import { isWin, missingToWin, withoutTile } from '../../table/rules/hand.ts';
import { kindsOf } from '../../table/rules/kinds.ts';
import { handCapacity, MARKED, type MarketTile, MERGED } from './Market.ts';

/** What a hand is worth. If the hand can't win, the texts are empty and all numbers are 0. */
interface Worth {
  /** Explains `times`: the patterns in the hand, the most valuable first, and by how much merged tiles multiply it. */
  name: string;
  /** Explains the whole value of the hand: what `name` contains, and by how much marked tiles multiply it. */
  causes: readonly string[];
  /** The multiple that results from the patterns and kongs of the hand. */
  times: number;
  /** Additional factor for marked tiles: their number plus 1, or 0 if there are none. */
  more: number;
  canWin: boolean;
}

const plainOf = (hand: readonly MarketTile[]) => hand.filter(({ flag }) => flag !== MERGED).map(({ value }) => value);
const mergedOf = (hand: readonly MarketTile[]) => hand.filter(({ flag }) => flag === MERGED).map(({ value }) => value);

export function worthOf(hand: readonly MarketTile[]): Worth {
  const plainValues = plainOf(hand);
  const canWin = hand.length === handCapacity(hand) && isWin(plainValues);
  if (!canWin) return { name: '', causes: [], times: 0, more: 0, canWin };

  // A merged tile counts as a kong.
  const kongs = mergedOf(hand).map((value) => ({ code: Opt_Enum_MJ.OPT_AGANG, values: [value, value, value, value] }));
  const patterns = kindsOf({ hand: plainValues, melds: kongs });

  // Each kong doubles the multiple.
  const factorForKongs = 2 ** kongs.length;
  let times = factorForKongs;
  for (const pattern of patterns) times *= pattern.times;

  const markedCount = hand.filter(({ flag }) => flag === MARKED).length;
  const more = markedCount > 0 ? markedCount + 1 : 0;

  const names = patterns.map(({ name }) => name);
  if (kongs.length) names.push(`合成×${factorForKongs}`);
  const causes = more ? [...names, `宝牌×${more}`] : names;

  return { name: names.join(' '), causes, times, more, canWin };
}
export const totalMultiple = ({ times, more }: Worth): number => times * Math.max(1, more);

/** How many tiles a hand still needs for a win. Empty places count as missing tiles. */
export const countMissing = (hand: readonly MarketTile[]): number =>
  missingToWin(fillUp(plainOf(hand), 14 - 3 * mergedOf(hand).length));
/** Values from here on can't be part of any set. */
const USELESS_VALUE = 41;
/** Fills up a hand with tiles that don't fit anything, all of them different. */
const fillUp = (values: number[], length: number): number[] => [
  ...values,
  ...Array.from({ length: Math.max(0, length - values.length) }, (_, at) => USELESS_VALUE + at),
];

/**
 * Returns a winning hand that is as near as possible to the given tiles, or an empty list if none is found. Missing
 * tiles are taken from `availableValues`.
 */
export function nearestWin(tiles: readonly MarketTile[], availableValues = PLAIN_VALUES): MarketTile[] {
  // A winning hand has 14 tiles, of which each merged tile replaces three.
  const mergedTiles = tiles.filter(({ flag }) => flag === MERGED).slice(0, 4);
  const plainCount = 14 - 3 * mergedTiles.length;
  // The values that go well with many of the given tiles are tried first.
  const allowedValues = [...availableValues].sort((a, b) => countMatches(b, tiles) - countMatches(a, tiles));

  // Starts with the given tiles, and brings them to the right number.
  let hand = plainOf(tiles).filter((value) => allowedValues.includes(value));
  while (hand.length > plainCount) hand = withoutWorstTile(hand, plainCount);
  hand = fillUp(hand, plainCount);

  // Replaces one tile after another until the hand wins.
  while (!isWin(hand)) {
    const nextHand = replaceOneTile(hand, allowedValues);
    if (!nextHand) return [];
    hand = nextHand;
  }

  const plainTiles = hand.sort((a, b) => a - b).map((value) => ({ value, flag: 0 }));
  return [...mergedTiles, ...plainTiles];
}

/** Returns how many tiles can form a set with this value: equal ones, and for suits also those close to it. */
function countMatches(value: number, tiles: readonly MarketTile[]): number {
  const isHonour = value < 8;
  const maxDistance = isHonour ? 0 : 2;
  return tiles.filter((tile) => Math.abs(tile.value - value) <= maxDistance).length;
}

/** Removes the tile that the hand needs least to win with `length` tiles. */
function withoutWorstTile(hand: number[], length: number): number[] {
  const distanceOf = (remaining: number[]) => missingToWin(fillUp(remaining, length));
  const remainingHands = [...new Set(hand)].map((value) => withoutTile(hand, value));
  return remainingHands.reduce((best, remaining) => (distanceOf(remaining) < distanceOf(best) ? remaining : best));
}

/** Replaces a tile with one that brings the hand closer to a win. Returns undefined if no replacement helps. */
function replaceOneTile(hand: readonly number[], allowedValues: readonly number[]): number[] | undefined {
  // Useless tiles have the highest values, so they are replaced first.
  const sortedHand = [...hand].sort((a, b) => b - a);

  const candidates: number[][] = [];
  for (const replacedValue of new Set(sortedHand)) {
    const otherTiles = withoutTile(sortedHand, replacedValue);
    // There are only four tiles of each value.
    const isAvailable = (value: number) => otherTiles.filter((other) => other === value).length < 4;
    const newValues = allowedValues.filter(isAvailable);
    candidates.push(...newValues.map((newValue) => [...otherTiles, newValue]));
  }

  const currentDistance = missingToWin(sortedHand);
  const closerHand = candidates.find((candidate) => missingToWin(candidate) < currentDistance);
  if (closerHand) return closerHand;

  // If no single tile brings the hand closer to a win, at least a useless tile is replaced.
  const hasUselessTile = sortedHand[0]! >= USELESS_VALUE;
  return hasUselessTile ? candidates[0] : undefined;
}
