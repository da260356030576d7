/*
 * Tests the move rules on small positions written as text, where `R00` is a red rook in column 0,
 * row 0, and a lowercase letter stands for a black piece. The targets of single pieces come from
 * `targetsOf`, which ignores check, while the later tests go through `isInCheck` and `legalMoves`.
 * At the end, whole sequences of moves are counted from the opening position.
 */
import { expect, test } from 'vitest';
import { parseMove, parsePosition } from './notation.ts';
import {
  BLACK,
  columnOf,
  hasMoved,
  movePiece,
  openingPosition,
  otherColor,
  type Position,
  pointAt,
  RED,
  rowOf,
} from './position.ts';
import { isInCheck, legalMoves, targetsOf } from './rules.ts';

// `P10` closes off the row beside a rook or cannon on 00, so the expected points all lie in column
// 0. With `C00 P02 p05 P10` the cannon reaches 01, finds its one blocker on 02, may not stop on 03
// or 04, and captures on 05.
test.each([
  ['a rook stops before a piece of its own color', 'R00 P03 P10', '01 02'],
  ['a rook captures the first piece in its way', 'R00 p02 P10', '01 02'],
  ['a cannon captures over one piece', 'C00 P02 p05 P10', '01 05'],
  ['a cannon can’t capture over two pieces', 'C00 P02 p04 p05 P10', '01 04'],
  ['a cannon can’t capture the first piece in its way', 'C00 p02 P10', '01'],
  ['a knight is blocked by a piece next to it', 'N10 P11', '31'],
  ['an elephant is blocked by a piece halfway', 'E20 p31', '02'],
  ['a red elephant doesn’t cross the river', 'E24', '02 42'],
  ['a black elephant doesn’t cross the river', 'e25', '07 47'],
  ['an advisor stays in the palace', 'A30', '41'],
  ['a king stays in the palace', 'k37', '38 47'],
  ['a red pawn on its own side only moves forward', 'P43', '44'],
  ['a red pawn beyond the river also moves sideways', 'P45', '35 46 55'],
  ['a red pawn in the last row only moves sideways', 'P09', '19'],
  ['a black pawn on its own side only moves forward', 'p45', '44'],
  ['a black pawn beyond the river also moves sideways', 'p44', '34 43 54'],
])('%s', (_, pieces, expected) => {
  // Only `from` is used; the target `00` just completes the notation of a move.
  const { from } = parseMove(`${pieces.slice(1, 3)}-00`);
  const targets = targetsOf(parsePosition(pieces), from).map((to) => `${columnOf(to)}${rowOf(to)}`);
  expect(targets.join(' ')).toBe(expected);
});

test.each([
  ['nobody', '', []],
  ['red', '12-42', [RED]],
  ['only red, even if its first move was a capture', '12-19', [RED]],
  ['both', '12-19 09-19', [RED, BLACK]],
  ['both, even if red has moved back', '12-42 19-27 42-12', [RED, BLACK]],
])('the position of the pieces shows who has already moved: %s', (_, moves, expected) => {
  const played = moves.split(' ').filter(Boolean).map(parseMove);
  // In the last case red's cannon is back on 12, so only black's knight on 27 still shows that
  // red, who begins, has moved.
  const position = played.reduce((before, { from, to }) => movePiece(before, from, to), openingPosition());
  expect([RED, BLACK].filter((color) => hasMoved(position, color))).toEqual(expected);
});

test('kings must not face each other', () => {
  const between = parsePosition('K40 k49 R44');
  expect([RED, BLACK].map((color) => isInCheck(between, color))).toEqual([false, true]);
  // The rook on 44 attacks the black king and also shields its own. If it left column 4, the kings
  // would face each other, which `isInCheck` counts as check for both colors.
  const rookMoves = legalMoves(between, RED).filter(({ from }) => from === pointAt(4, 4));
  expect(rookMoves.every(({ to }) => columnOf(to) === 4)).toBe(true);
});

test('the opening position of Chinese chess allows 44, 1920 and 79666 sequences of one, two and three moves', () => {
  // The last move of a sequence is counted, not played, so `depth` must be at least 1. If each
  // first move left 44 replies, two moves would give 44 × 44 = 1936; some leave fewer, hence 1920.
  const count = (position: Position, color: number, depth: number): number => {
    const moves = legalMoves(position, color);
    if (depth === 1) return moves.length;
    return moves.reduce(
      (sum, { from, to }) => sum + count(movePiece(position, from, to), otherColor(color), depth - 1),
      0,
    );
  };
  expect([1, 2, 3].map((depth) => count(openingPosition(), RED, depth))).toEqual([44, 1920, 79666]);
});
