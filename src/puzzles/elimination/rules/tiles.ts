import { shuffleArray } from '../../../core/tools/random.ts';

/** Kinds of tiles. All honours are `feng`; dragons only have their own kind where a level names the kinds to deal. */
export const mjxxl_pai_type = { none: -1, feng: 0, tiao: 1, wan: 2, tong: 3, hua: 4, zfb: 5 } as const;

/** One of the 144 tiles. It keeps its ID wherever it moves. */
export interface Tile {
  readonly id: number;
  readonly value: number;
}

const { none, feng, tiao, wan, tong, hua, zfb } = mjxxl_pai_type;

const RANGES: readonly (readonly [kind: number, first: number, last: number])[] = [
  [feng, 1, 7],
  [tiao, 10, 18],
  [wan, 21, 29],
  [tong, 32, 40],
  [hua, 46, 53],
];

export const WINDS = [1, 2, 3, 4] as const;
export const DRAGONS = [5, 6, 7] as const;
export const SUITS: readonly number[] = [tiao, wan, tong];

const rangeOf = (value: number) => RANGES.find(([, first, last]) => value >= first && value <= last);

export const kindOf = (value: number): number => rangeOf(value)?.[0] ?? none;

export const isNumber = (value: number): boolean => SUITS.includes(kindOf(value));
export const isHonour = (value: number): boolean => kindOf(value) === feng;
export const isDragon = (value: number): boolean => (DRAGONS as readonly number[]).includes(value);
/** Flowers are wild: they stand for any tile. */
export const isWild = (value: number): boolean => kindOf(value) === hua;

/** Returns the number on a tile: 1 to 9 for a number tile. */
export const faceOf = (value: number): number => value - rangeOf(value)![1] + 1;

/** Whether a tile is of the kind that a level names. Here `feng` means only winds. */
export function isOfKind(value: number, kind: number): boolean {
  if (kind === zfb) return isDragon(value);
  return kindOf(value) === kind && !(kind === feng && isDragon(value));
}

/** Returns all tiles in random order: each flower once, all others four times. */
export function fullSet(): Tile[] {
  const values = RANGES.flatMap(([kind, first, last]) =>
    Array.from(
      { length: (last - first + 1) * (kind === hua ? 1 : 4) },
      (_, index) => first + (index % (last - first + 1)),
    ),
  );
  return shuffleArray(values.map((value, id) => ({ id, value })));
}
