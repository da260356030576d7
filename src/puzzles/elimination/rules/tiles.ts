import { shuffleArray } from '../../../core/tools/random.ts';

/**
 * Kinds of tiles. All honors (winds and dragons) are `feng`. Only where a level names the kinds to deal, dragons have
 * their own kind, `zfb`.
 */
export const mjxxl_pai_type = { none: -1, feng: 0, tiao: 1, wan: 2, tong: 3, hua: 4, zfb: 5 } as const;

/** One of the 144 tiles. It keeps its ID wherever it moves. */
export interface Tile {
  readonly id: number;
  readonly value: number;
}

const { none, feng, tiao, wan, tong, hua, zfb } = mjxxl_pai_type;

/** The values of each kind's tiles. */
const RANGES: readonly { kind: number; first: number; last: number }[] = [
  { kind: feng, first: 1, last: 7 },
  { kind: tiao, first: 10, last: 18 },
  { kind: wan, first: 21, last: 29 },
  { kind: tong, first: 32, last: 40 },
  { kind: hua, first: 46, last: 53 },
];

export const WINDS = [1, 2, 3, 4] as const;
export const DRAGONS = [5, 6, 7] as const;
export const SUITS: readonly number[] = [tiao, wan, tong];

const rangeOf = (value: number) => RANGES.find(({ first, last }) => value >= first && value <= last);

export const kindOf = (value: number): number => rangeOf(value)?.kind ?? none;

export const isNumber = (value: number): boolean => SUITS.includes(kindOf(value));
export const isHonour = (value: number): boolean => kindOf(value) === feng;
export const isDragon = (value: number): boolean => (DRAGONS as readonly number[]).includes(value);
/** Flowers are wild: they stand for any tile. */
export const isWild = (value: number): boolean => kindOf(value) === hua;

/** Returns the position of a tile within its kind, starting with 1. For a number tile, this is the number on it. */
export const faceOf = (value: number): number => value - rangeOf(value)!.first + 1;

/**
 * Whether a tile is of one of the kinds that a level lists in `seedType`. There, `feng` means only winds, not dragons.
 */
export function isOfKind(value: number, kind: number): boolean {
  if (isDragon(value)) return kind === zfb;
  return kindOf(value) === kind;
}

/** Returns all tiles in random order: each flower once, all others four times. */
export function fullSet(): Tile[] {
  const values = RANGES.flatMap(({ kind, first, last }) => {
    const distinctValues = Array.from({ length: last - first + 1 }, (_, index) => first + index);
    const copies = kind === hua ? 1 : 4;
    return Array.from({ length: copies }, () => distinctValues).flat();
  });
  return shuffleArray(values.map((value, id) => ({ id, value })));
}
