import {
  colorOf,
  columnOf,
  KIND,
  kindOf,
  movePiece,
  otherColor,
  type Position,
  RED,
  rowOf,
} from '../../src/chess/position.ts';
import { allMoves, type Move } from '../../src/chess/rules.ts';

const { rook, knight, elephant, advisor, king, cannon, pawn } = KIND;
const VALUES: Record<number, number> = {
  [rook]: 900,
  [knight]: 400,
  [elephant]: 200,
  [advisor]: 200,
  [king]: 100_000,
  [cannon]: 450,
  [pawn]: 100,
};
const SEARCH_DEPTH = 2;
/** How many moves deeper captures are searched, so that no exchange is judged halfway through. */
const CAPTURE_DEPTH = 4;
/** How much worse than the best move another one may be and still be played, so that games differ. */
const TOLERANCE = 12;

/** The value of a piece at its place. Developed pieces are worth more, and pawns beyond the river gain most. */
function pieceValue(code: number, point: number): number {
  const kind = kindOf(code);
  const row = colorOf(code) === RED ? rowOf(point) : 9 - rowOf(point);
  const middle = 4 - Math.abs(columnOf(point) - 4);
  if (kind === pawn) return VALUES[pawn]! + (row > 4 ? 70 + 15 * middle - (row === 9 ? 60 : 0) : 2 * middle);
  if (kind === knight) return VALUES[knight]! + 6 * middle + (row > 1 ? 20 : 0);
  if (kind === rook) return VALUES[rook]! + (row > 0 ? 12 : 0) + 3 * middle;
  if (kind === cannon) return VALUES[cannon]! + 4 * middle;
  return VALUES[kind]!;
}

/** The value of one player's pieces minus that of the opponent's. */
export const positionValue = (position: Position, color: number): number =>
  position.reduce((sum, code, point) => {
    if (!code) return sum;
    return sum + (colorOf(code) === color ? pieceValue(code, point) : -pieceValue(code, point));
  }, 0);

/** The best value that the player to move can reach. */
function searchBestValue(position: Position, color: number, depth: number, low: number, high: number): number {
  const isQuiet = depth <= 0;
  let best = isQuiet ? positionValue(position, color) : Number.NEGATIVE_INFINITY;
  if (depth <= -CAPTURE_DEPTH || best >= high) return best;
  const moves = allMoves(position, color).filter(({ to }) => !isQuiet || position[to]);
  moves.sort((a, b) => captureGain(position, b) - captureGain(position, a));
  for (const { from, to } of moves) {
    // Adding the remaining depth favours an earlier win.
    if (kindOf(position[to]!) === king) return VALUES[king]! + depth;
    const value = -searchBestValue(
      movePiece(position, from, to),
      otherColor(color),
      depth - 1,
      -high,
      -Math.max(low, best),
    );
    if (value > best) best = value;
    if (best >= high) break;
  }
  return best;
}

const captureGain = (position: Position, { from, to }: Move): number =>
  position[to] ? VALUES[kindOf(position[to])]! - VALUES[kindOf(position[from]!)]! / 100 : 0;

/** Picks one of the best allowed moves at random. */
export function chooseMove(position: Position, color: number, choices: readonly Move[], chance = Math.random): Move {
  const ratedMoves: { move: Move; value: number }[] = [];
  let best = Number.NEGATIVE_INFINITY;
  for (const move of [...choices].sort((a, b) => captureGain(position, b) - captureGain(position, a))) {
    const after = movePiece(position, move.from, move.to);
    const value = -searchBestValue(
      after,
      otherColor(color),
      SEARCH_DEPTH - 1,
      Number.NEGATIVE_INFINITY,
      TOLERANCE - best,
    );
    ratedMoves.push({ move, value });
    best = Math.max(best, value);
  }
  const goodMoves = ratedMoves.filter(({ value }) => value >= best - TOLERANCE);
  return goodMoves[Math.floor(chance() * goodMoves.length)]!.move;
}
