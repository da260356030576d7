import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { PLAIN_VALUES } from '../../table/rules/blocks.ts';
import { distance, isWin, without } from '../../table/rules/hand.ts';
import { kindsOf } from '../../table/rules/kinds.ts';
import { MARKED, type MarketTile, MERGED, roomOf } from './Market.ts';

export interface Worth {
  name: string;
  times: number;
  /** Marked tiles count once more each. */
  more: number;
  canWin: boolean;
}

const plainOf = (hand: readonly MarketTile[]) => hand.filter(({ flag }) => flag !== MERGED).map(({ value }) => value);
const mergedOf = (hand: readonly MarketTile[]) => hand.filter(({ flag }) => flag === MERGED).map(({ value }) => value);

export function worthOf(hand: readonly MarketTile[]): Worth {
  const canWin = hand.length === roomOf(hand) && isWin(plainOf(hand));
  if (!canWin) return { name: '', times: 0, more: 0, canWin };
  const melds = mergedOf(hand).map((value) => ({ code: Opt_Enum_MJ.OPT_AGANG, values: [value, value, value, value] }));
  const kinds = kindsOf({ hand: plainOf(hand), melds });
  const marked = hand.filter(({ flag }) => flag === MARKED).length;
  const times = kinds.reduce((product, kind) => product * kind.times, 2 ** melds.length);
  return { name: kinds[0]!.name, times, more: marked ? marked + 1 : 0, canWin };
}
export const total = ({ times, more }: Worth): number => times * Math.max(1, more);

/** How many tiles a hand lacks; one that is not full lacks the others, too. */
export const lacks = (hand: readonly MarketTile[]): number =>
  distance(filled(plainOf(hand), 14 - 3 * mergedOf(hand).length));
/** Honours that fit nothing in place of those that are missing. */
const filled = (values: number[], length: number): number[] => [
  ...values,
  ...Array<number>(Math.max(0, length - values.length)).fill(60),
];

/** The nearest hand that wins, made of these tiles as far as they go. */
export function nearest(tiles: readonly MarketTile[], allowed = PLAIN_VALUES): MarketTile[] {
  const merged = tiles.filter(({ flag }) => flag === MERGED).slice(0, 4);
  const length = 14 - 3 * merged.length;
  let values = plainOf(tiles).filter((value) => allowed.includes(value));
  const leastNeeded = (hand: number[]) => {
    const rests = [...new Set(hand)].map((value) => without(hand, value));
    return rests.reduce((best, rest) =>
      distance(filled(rest, length)) < distance(filled(best, length)) ? rest : best,
    );
  };
  while (values.length > length) values = leastNeeded(values);
  values = filled(values, length);
  while (!isWin(values)) {
    const now = distance(values);
    const next = [...new Set(values)]
      .sort((a, b) => b - a)
      .flatMap((value) => allowed.map((other) => [...without(values, value), other]))
      .find(
        (hand) => distance(hand) < now && hand.every((value) => hand.filter((other) => other === value).length <= 4),
      );
    if (!next) return [];
    values = next;
  }
  return [...merged, ...values.sort((a, b) => a - b).map((value) => ({ value, flag: 0 }))];
}
