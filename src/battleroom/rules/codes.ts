import { RED_DRAGON } from '../net/moves.ts';

/**
 * The rules identify tiles by codes: 1 to 9 bamboo, 11 to 19 dots, 21 to 29 characters. The code between two suits
 * stays unused, so that no run crosses from one suit to the next.
 */
export const SUITED: readonly number[] = [1, 11, 21].flatMap((first) =>
  Array.from({ length: 9 }, (_, offset) => first + offset),
);
/** Code of a red dragon, which stands for any tile. */
export const JOKER = 31;

/** The first tile value at the table, and the first code, of each suit. */
const SUIT_STARTS = [
  [10, 1],
  [21, 21],
  [32, 11],
] as const;

/** Converts a tile value of the table (`face`) to a code. */
export function codeOf(face: number): number {
  if (face === RED_DRAGON) return JOKER;
  const [first, code] = SUIT_STARTS.find(([start]) => face >= start && face < start + 9)!;
  return code + face - first;
}

/** Converts a code back to a tile value of the table. */
export function faceOfCode(code: number): number {
  if (code === JOKER) return RED_DRAGON;
  const [face, first] = SUIT_STARTS.find(([, start]) => code >= start && code < start + 9)!;
  return face + code - first;
}

/** 1 for bamboo, 2 for dots, 3 for characters, 4 for dragons. */
export const suitOf = (code: number): number => Math.floor(code / 10) + 1;
export const rankOf = (code: number): number => code % 10;

/** Number of tiles by code. Dragons aren't included; `jokersIn` counts them. */
export function countsOf(codes: Iterable<number>): number[] {
  const counts = Array<number>(JOKER + 1).fill(0);
  for (const code of codes) if (code < JOKER) counts[code]!++;
  return counts;
}

export const jokersIn = (codes: readonly number[]): number => codes.filter((code) => code === JOKER).length;
