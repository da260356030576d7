import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { PLAIN_VALUES } from '../../table/rules/blocks.ts';
import { isWin, missingToWin, withoutTile } from '../../table/rules/hand.ts';
import { kindsOf } from '../../table/rules/kinds.ts';
import { handCapacity, MARKED, type MarketTile, MERGED } from './Market.ts';

interface Worth {
  name: string;
  times: number;
  /** Factor for marked tiles: their number plus 1, or 0 if there are none. */
  more: number;
  canWin: boolean;
}

const plainOf = (hand: readonly MarketTile[]) => hand.filter(({ flag }) => flag !== MERGED).map(({ value }) => value);
const mergedOf = (hand: readonly MarketTile[]) => hand.filter(({ flag }) => flag === MERGED).map(({ value }) => value);

export function worthOf(hand: readonly MarketTile[]): Worth {
  const canWin = hand.length === handCapacity(hand) && isWin(plainOf(hand));
  if (!canWin) return { name: '', times: 0, more: 0, canWin };
  const melds = mergedOf(hand).map((value) => ({ code: Opt_Enum_MJ.OPT_AGANG, values: [value, value, value, value] }));
  const patterns = kindsOf({ hand: plainOf(hand), melds });
  const marked = hand.filter(({ flag }) => flag === MARKED).length;
  const times = patterns.reduce((product, kind) => product * kind.times, 2 ** melds.length);
  return { name: patterns[0]!.name, times, more: marked ? marked + 1 : 0, canWin };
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

/** Returns the nearest winning hand, made of the given tiles as far as possible. */
export function nearestWin(tiles: readonly MarketTile[], from = PLAIN_VALUES): MarketTile[] {
  // Tries the tiles first that fit many of the given ones.
  const matchCount = (value: number) =>
    tiles.filter((tile) => (value < 8 ? tile.value === value : Math.abs(tile.value - value) < 3)).length;
  const allowed = [...from].sort((a, b) => matchCount(b) - matchCount(a));
  const merged = tiles.filter(({ flag }) => flag === MERGED).slice(0, 4);
  const length = 14 - 3 * merged.length;
  let values = plainOf(tiles).filter((value) => allowed.includes(value));
  const withoutWorst = (hand: number[]) => {
    const remainingHands = [...new Set(hand)].map((value) => withoutTile(hand, value));
    return remainingHands.reduce((best, rest) =>
      missingToWin(fillUp(rest, length)) < missingToWin(fillUp(best, length)) ? rest : best,
    );
  };
  while (values.length > length) values = withoutWorst(values);
  values = fillUp(values, length);
  while (!isWin(values)) {
    const currentDistance = missingToWin(values);
    const [highestValue = 0] = values.sort((a, b) => b - a);
    const hands = [...new Set(values)]
      .flatMap((value) => allowed.map((other) => [...withoutTile(values, value), other]))
      .filter((hand) => hand.filter((value) => value === hand.at(-1)).length <= 4);
    // A single tile may not bring the hand closer to a win, but it can still replace a useless one.
    const nextHand =
      hands.find((hand) => missingToWin(hand) < currentDistance) ??
      (highestValue >= USELESS_VALUE ? hands[0] : undefined);
    if (!nextHand) return [];
    values = nextHand;
  }
  return [...merged, ...values.sort((a, b) => a - b).map((value) => ({ value, flag: 0 }))];
}
