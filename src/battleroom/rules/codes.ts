import { RED_DRAGON } from '../net/moves.ts';

/**
 * The rules identify tiles by codes: 1 to 9 bamboo, 11 to 19 dots, 21 to 29 characters. The code between two suits
 * stays unused, so that no run crosses from one suit to the next.
 */
export const SUITED: readonly number[] = [1, 11, 21].flatMap((first) =>
  Array.from({ length: 9 }, (_, index) => first + index),
);
/** Code of a red dragon, which stands for any tile. */
export const JOKER = 31;

/** For the lowest tile of each suit: its number on the table (`face`), and its code in these scoring rules (`code`). */
const SUIT_STARTS = [
  { face: 10, code: 1 },
  { face: 21, code: 21 },
  { face: 32, code: 11 },
];
const RANKS_PER_SUIT = 9;

/** Converts the number that the table uses for a tile (`face`) to the code that the scoring rules use. */
export function codeOf(face: number): number {
  if (face === RED_DRAGON) return JOKER;
  const start = SUIT_STARTS.find((suit) => face >= suit.face && face < suit.face + RANKS_PER_SUIT)!;
  return start.code + (face - start.face);
}

/** Converts the code that the scoring rules use for a tile to the number that the table uses. */
export function faceOfCode(code: number): number {
  if (code === JOKER) return RED_DRAGON;
  const start = SUIT_STARTS.find((suit) => code >= suit.code && code < suit.code + RANKS_PER_SUIT)!;
  return start.face + (code - start.code);
}

/** Returns the suit of a tile: 1 for bamboo, 2 for dots, 3 for characters, 4 for dragons. */
export const suitOf = (code: number): number => Math.floor(code / 10) + 1;
export const rankOf = (code: number): number => code % 10;
export const codeOfRank = (suit: number, rank: number): number => 10 * (suit - 1) + rank;

/** Returns the number of tiles for each code. Red dragons aren't included; `jokersIn` counts them. */
export function countsOf(codes: Iterable<number>): number[] {
  const counts = Array<number>(JOKER + 1).fill(0);
  for (const code of codes) if (code < JOKER) counts[code]!++;
  return counts;
}

export const jokersIn = (codes: readonly number[]): number => codes.filter((code) => code === JOKER).length;
