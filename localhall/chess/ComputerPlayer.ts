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
import { allMoves, areKingsFacing, isInCheck, type Move } from '../../src/chess/rules.ts';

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
const LAST_ROW = 9;
const SEARCH_DEPTH = 2;
/**
 * How many moves captures are searched beyond the normal depth, so that the value isn't taken in the middle of an
 * exchange of pieces.
 */
const CAPTURE_DEPTH = 4;
/** Bots choose at random among the moves whose value is at most this much below the best one, so that games differ. */
const TOLERANCE = 12;

/** The value of a piece at its place. Developed pieces are worth more, and pawns beyond the river gain most. */
function pieceValue(code: number, point: number): number {
  const kind = kindOf(code);
  // Counted from the player's own side.
  const row = colorOf(code) === RED ? rowOf(point) : LAST_ROW - rowOf(point);
  // 4 in the middle column, 0 at the edge.
  const centrality = 4 - Math.abs(columnOf(point) - 4);
  const value = VALUES[kind]!;
  if (kind === pawn) {
    const hasCrossedRiver = row > 4;
    if (!hasCrossedRiver) return value + 2 * centrality;
    // A pawn on the last row can only move sideways.
    return value + 70 + 15 * centrality - (row === LAST_ROW ? 60 : 0);
  }
  if (kind === knight) return value + 6 * centrality + (row > 1 ? 20 : 0);
  if (kind === rook) return value + 3 * centrality + (row > 0 ? 12 : 0);
  if (kind === cannon) return value + 4 * centrality;

  return value;
}

/** The value of one player's pieces minus that of the opponent's. */
export const positionValue = (position: Position, color: number): number =>
  position.reduce((sum, code, point) => {
    if (!code) return sum;
    return sum + (colorOf(code) === color ? pieceValue(code, point) : -pieceValue(code, point));
  }, 0);

/**
 * Returns the best value that the player to move can reach (alpha-beta search). Values outside `low` to `high` can't
 * change the result, so the search stops early there. From depth 0 on, only captures are searched, except that a player
 * in check at depth 0 may make any move.
 */
function searchBestValue(position: Position, color: number, depth: number, low: number, high: number): number {
  // The opponent has left the kings facing each other, which loses like a king left in check.
  if (areKingsFacing(position)) return VALUES[king]! + depth;

  const areOnlyCapturesSearched = depth < 0 || (depth === 0 && !isInCheck(position, color));
  let best = areOnlyCapturesSearched ? positionValue(position, color) : Number.NEGATIVE_INFINITY;
  if (depth <= -CAPTURE_DEPTH || best >= high) return best;

  const moves = allMoves(position, color).filter(({ to }) => !areOnlyCapturesSearched || position[to]);
  moves.sort((a, b) => captureGain(position, b) - captureGain(position, a));

  for (const { from, to } of moves) {
    // Adding the remaining depth favors an earlier win.
    if (kindOf(position[to]!) === king) return VALUES[king]! + depth;

    // What is good for the opponent is bad for the player, so the limits change places and signs.
    const after = movePiece(position, from, to);
    const opponentValue = searchBestValue(after, otherColor(color), depth - 1, -high, -Math.max(low, best));
    best = Math.max(best, -opponentValue);
    if (best >= high) break;
  }

  return best;
}

/** Rates a capture for the order of the search: valuable pieces first, and among those, cheap attackers first. */
function captureGain(position: Position, { from, to }: Move): number {
  const captured = position[to];
  if (!captured) return 0;
  const attacker = position[from]!;
  return VALUES[kindOf(captured)]! - VALUES[kindOf(attacker)]! / 100;
}

/** Picks one of the best allowed moves at random. */
export function chooseMove(position: Position, color: number, choices: readonly Move[], chance = Math.random): Move {
  const ratedMoves: { move: Move; value: number }[] = [];
  let best = Number.NEGATIVE_INFINITY;
  const promisingFirst = [...choices].sort((a, b) => captureGain(position, b) - captureGain(position, a));
  for (const move of promisingFirst) {
    // The search may stop as soon as the opponent's reply makes this move worse than the best one by more than the
    // tolerance. Values are whole numbers, hence the 1.
    const opponentLimit = TOLERANCE + 1 - best;
    const after = movePiece(position, move.from, move.to);
    const opponentValue = searchBestValue(
      after,
      otherColor(color),
      SEARCH_DEPTH - 1,
      Number.NEGATIVE_INFINITY,
      opponentLimit,
    );

    // What is good for the opponent is bad for the player.
    const value = -opponentValue;
    ratedMoves.push({ move, value });
    best = Math.max(best, value);
  }

  const goodMoves = ratedMoves.filter(({ value }) => value >= best - TOLERANCE);

  return goodMoves[Math.floor(chance() * goodMoves.length)]!.move;
}
