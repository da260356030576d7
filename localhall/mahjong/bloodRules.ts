import { suitOf } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Kind, WonHand } from '../../src/table/rules/kinds.ts';

/** The options of a blood battle among friends. */
export interface BloodRules {
  /** The highest multiplier of a hand. */
  maxTimes: number;
  /** Whether a self-drawn win counts double. Otherwise it counts one stake more. */
  doublesSelfDrawn: boolean;
  /** Whether the player who discarded the tile for a kong pays alone if the tile drawn after it wins. */
  giverPays: boolean;
  /** Whether three tiles are exchanged before the first discard. */
  exchanges: boolean;
  /** Whether two more patterns count: a 1 or 9 in every set, and nothing but triplets of 2, 5 and 8. */
  countsEnds: boolean;
  /** Whether two more patterns count: no claimed tiles, and no 1 or 9. */
  countsMiddles: boolean;
  /** Whether wins count more before the player has discarded anything. */
  countsFirst: boolean;
  /** Whether the payment for a kong goes to the player who wins on the discard after it. */
  passesKongs: boolean;
}

/** The rules in rooms without options. */
export const COIN_ROOMS: BloodRules = {
  maxTimes: 32,
  doublesSelfDrawn: true,
  giverPays: false,
  exchanges: true,
  countsEnds: false,
  countsMiddles: false,
  countsFirst: false,
  passesKongs: false,
};

/** Reads the options from a room's rule. */
export function bloodRules(rule: readonly number[]): BloodRules {
  if (!rule.length) return COIN_ROOMS;
  const [doublings = 0, drawn, kong, exchange, ends, middles, first, passing] = rule;
  return {
    maxTimes: doublings ? 2 ** doublings : Number.POSITIVE_INFINITY,
    doublesSelfDrawn: drawn === 1,
    giverPays: kong === 0,
    exchanges: exchange === 1,
    countsEnds: ends === 1,
    countsMiddles: middles === 1,
    countsFirst: first === 1,
    passesKongs: passing === 1,
  };
}

const FIRST_VALUES = [0, 10, 21, 32];
/** The number on a tile, from 1 to 9. */
const numberOf = (value: number): number => value - FIRST_VALUES[suitOf(value)]! + 1;
const isEnd = (value: number): boolean => [1, 9].includes(numberOf(value));
const isOpen = ({ code }: WonHand['melds'][number]): boolean => code !== Opt_Enum_MJ.OPT_AGANG;

/** The patterns that the options add to the common ones. */
export function chosenKinds({ hand, melds }: WonHand, kinds: readonly Kind[], rules: BloodRules): Kind[] {
  const allTiles = [...hand, ...melds.flatMap(({ values }) => values)];
  const isTriplets = kinds.some(({ name }) => name === '对对胡');
  const foundKinds = [
    rules.countsEnds && isAllEnds(hand, melds) && { name: '幺九', times: 4 },
    rules.countsEnds &&
      isTriplets &&
      allTiles.every((value) => numberOf(value) % 3 === 2) && { name: '将对', times: 4 },
    rules.countsMiddles && !melds.some(isOpen) && { name: '门清', times: 2 },
    rules.countsMiddles && !allTiles.some(isEnd) && { name: '中张', times: 2 },
  ];
  return foundKinds.filter((kind) => !!kind);
}

/** Whether every set and the pair contain a 1 or a 9. */
function isAllEnds(hand: readonly number[], melds: WonHand['melds']): boolean {
  if (!melds.every(({ values }) => isEnd(values[0]!))) return false;
  const pairs = new Set(hand.filter(isEnd));
  return [...pairs].some((pair) => {
    const rest = [...hand];
    for (const _ of 'ab') {
      const index = rest.indexOf(pair);
      if (index < 0) return false;
      rest.splice(index, 1);
    }
    return [1, 2, 3].every((suit) => hasOnlyEndSets(rest.filter((value) => suitOf(value) === suit).map(numberOf)));
  });
}

/**
 * Whether the tiles form only runs and triplets with a 1 or a 9. The 1s and 9s that aren't needed for runs have to be
 * triplets.
 */
function hasOnlyEndSets(numbers: readonly number[]): boolean {
  const count = (number: number) => numbers.filter((other) => other === number).length;
  const formsSets = (end: number, next: number, last: number) =>
    count(next) === count(last) && [0, 3].includes(count(end) - count(next));
  return ![4, 5, 6].some(count) && formsSets(1, 2, 3) && formsSets(9, 8, 7);
}
