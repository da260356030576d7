import { BLACK, KIND, type Position, pointAt, positionOf, RED } from './position.ts';
import type { Move } from './rules.ts';

const LETTERS: Record<string, number> = {
  R: KIND.rook,
  N: KIND.knight,
  E: KIND.elephant,
  A: KIND.advisor,
  K: KIND.king,
  C: KIND.cannon,
  P: KIND.pawn,
};

/**
 * Parses a position such as "K30 r48": a red king on column 3, row 0, and a black rook on column 4, row 8. Used by
 * tests.
 */
export const parsePosition = (pieces: string): Position =>
  positionOf(
    pieces.split(' ').map(([letter = '', x, y]) => ({
      X_AXIS: Number(x),
      Y_AXIS: Number(y),
      Val: LETTERS[letter.toUpperCase()]!,
      Color: letter === letter.toUpperCase() ? RED : BLACK,
    })),
  );

/** Parses a move such as "30-31": from column 3, row 0 to column 3, row 1. */
export function parseMove(text: string): Move {
  const [from, to] = text.split('-').map((point) => pointAt(Number(point[0]), Number(point[1])));
  return { from: from!, to: to! };
}
