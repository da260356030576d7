import type { RoomOptions } from '../../src/services/rooms/roomOptions.ts';
import { isPillar, numberOf, suitOf } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { withoutTiles } from '../../src/table/rules/hand.ts';
import type { Kind, WonHand } from '../../src/table/rules/kinds.ts';

/** The rules in rooms without options. */
export const COIN_ROOMS: RoomOptions<4041> = {
  maxDoublings: 5,
  doublesSelfDrawn: 1,
  allPayAfterKong: 1,
  exchanges: 1,
  passesKongs: 1,
};

/** Returns the highest multiplier of a hand, without the additional stake for a self-drawn win. */
export const maxTimesOf = ({ maxDoublings }: RoomOptions<4041>): number =>
  maxDoublings ? 2 ** maxDoublings : Number.POSITIVE_INFINITY;

/** Names that the rules give to hands with several patterns. The most valuable one comes first. */
const COMBINATIONS: readonly { name: string; patterns: readonly string[] }[] = [
  { name: '清七对', patterns: ['七对', '清一色'] },
  { name: '清对', patterns: ['清一色', '对对胡'] },
  { name: '金钩钓', patterns: ['对对胡', '金钩钓'] },
];

/** Replaces patterns by the name of their combination: 七对, 清一色 and 自摸 become 清七对 and 自摸. */
export function withCombinedNames(names: readonly string[]): readonly string[] {
  const combination = COMBINATIONS.find(({ patterns }) => patterns.every((name) => names.includes(name)));
  if (!combination) return names;
  return [combination.name, ...names.filter((name) => !combination.patterns.includes(name))];
}

const isEnd = (value: number): boolean => [1, 9].includes(numberOf(value));
const isOpen = ({ code }: WonHand['melds'][number]): boolean => code !== Opt_Enum_MJ.OPT_AGANG;

/** The patterns that only count in rooms with certain options. `kinds` are the common ones that the hand has. */
export function optionalKinds({ hand, melds }: WonHand, kinds: readonly Kind[], rules: RoomOptions<4041>): Kind[] {
  const allTiles = [...hand, ...melds.flatMap(({ values }) => values)];
  const isTriplets = kinds.some(({ name }) => name === '对对胡');
  const foundKinds = [
    rules.countsEnds && isAllEnds(hand, melds) && { name: '幺九', times: 4 },
    rules.countsEnds && isTriplets && allTiles.every(isPillar) && { name: '将对', times: 4 },
    rules.countsMiddles && !melds.some(isOpen) && { name: '门清', times: 2 },
    rules.countsMiddles && !allTiles.some(isEnd) && { name: '中张', times: 2 },
  ];

  return foundKinds.filter((kind) => !!kind);
}

/** Whether every set and the pair contain a 1 or a 9. */
function isAllEnds(hand: readonly number[], melds: WonHand['melds']): boolean {
  // Melds consist of equal tiles, because runs can't be claimed.
  if (!melds.every(({ values }) => isEnd(values[0]!))) return false;

  const possiblePairs = [...new Set(hand)].filter((value) => isEnd(value) && countIn(hand, value) >= 2);
  return possiblePairs.some((pair) => {
    const otherTiles = withoutTiles(hand, [pair, pair]);
    return [1, 2, 3].every((suit) => {
      const suitTiles = otherTiles.filter((value) => suitOf(value) === suit);
      return hasOnlyEndSets(suitTiles.map(numberOf));
    });
  });
}

/** Whether tiles of one suit, given by their numbers, form only runs and triplets with a 1 or a 9. */
function hasOnlyEndSets(numbers: readonly number[]): boolean {
  const isInNoEndSet = (number: number) => number >= 4 && number <= 6;
  if (numbers.some(isInNoEndSet)) return false;

  // Each 2 and 3 must belong to a run 1-2-3, and each 7 and 8 to a run 7-8-9. The other 1s and 9s must form triplets.
  const formsSets = (end: number, second: number, third: number) => {
    const runs = countIn(numbers, second);
    const otherEnds = countIn(numbers, end) - runs;
    return countIn(numbers, third) === runs && [0, 3].includes(otherEnds);
  };

  return formsSets(1, 2, 3) && formsSets(9, 8, 7);
}

const countIn = (values: readonly number[], value: number) => values.filter((other) => other === value).length;
