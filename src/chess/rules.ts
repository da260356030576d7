import {
  BLACK,
  codeOf,
  colorOf,
  columnOf,
  KIND,
  kindOf,
  movePiece,
  otherColor,
  type Position,
  pointAt,
  RED,
  rowOf,
  XCount,
  YCount,
} from './position.ts';

type Direction = readonly [dx: number, dy: number];

const STRAIGHT: readonly Direction[] = [
  [1, 0],
  [-1, 0],
  [0, 1],
  [0, -1],
];
const DIAGONAL: readonly Direction[] = [
  [1, 1],
  [1, -1],
  [-1, 1],
  [-1, -1],
];

const isOnBoard = (x: number, y: number) => x >= 0 && x < XCount && y >= 0 && y < YCount;
const isFreePoint = (position: Position, x: number, y: number) => isOnBoard(x, y) && !position[pointAt(x, y)];
const isInPalace = (x: number, y: number) => x >= 3 && x <= 5 && (y <= 2 || y >= 7);
/** Whether a row is on the side where the color starts. */
const isOwnSide = (y: number, color: number) => y < 5 === (color === RED);

/**
 * Calls `visit` with the column and row of each point that a piece could reach. These may be outside the board or hold
 * a piece of the same color; `targetsOf` leaves those out.
 */
type MoveFinder = (
  position: Position,
  x: number,
  y: number,
  color: number,
  visit: (x: number, y: number) => void,
) => void;

/**
 * Moves along straight lines. A capture must jump over exactly `blockerLimit` pieces: none for a rook, one for a
 * cannon.
 */
const slide =
  (blockerLimit: number): MoveFinder =>
  (position, startX, startY, _color, visit) => {
    for (const [dx, dy] of STRAIGHT) {
      let blockers = 0;
      let x = startX + dx;
      let y = startY + dy;

      while (isOnBoard(x, y) && blockers <= blockerLimit) {
        if (isFreePoint(position, x, y)) {
          // Without a capture, no piece can be jumped over.
          if (blockers === 0) visit(x, y);
        } else {
          if (blockers === blockerLimit) visit(x, y);
          blockers++;
        }

        x += dx;
        y += dy;
      }
    }
  };

const stepInPalace =
  (directions: readonly Direction[]): MoveFinder =>
  (_position, x, y, _color, visit) => {
    for (const [dx, dy] of directions) if (isInPalace(x + dx, y + dy)) visit(x + dx, y + dy);
  };

const MOVE_FINDERS: Record<number, MoveFinder | undefined> = {
  [KIND.rook]: slide(0),
  [KIND.cannon]: slide(1),
  [KIND.advisor]: stepInPalace(DIAGONAL),
  [KIND.king]: stepInPalace(STRAIGHT),

  // One step along a row or column, to a free point, and then one diagonally outward.
  [KIND.knight]: (position, x, y, _color, visit) => {
    for (const [dx, dy] of STRAIGHT) {
      if (!isFreePoint(position, x + dx, y + dy)) continue;
      for (const side of [1, -1]) visit(x + 2 * dx + side * dy, y + 2 * dy + side * dx);
    }
  },

  // Two steps diagonally. The point between must be free.
  [KIND.elephant]: (position, x, y, color, visit) => {
    for (const [dx, dy] of DIAGONAL) {
      const canReach = isFreePoint(position, x + dx, y + dy) && isOwnSide(y + 2 * dy, color);
      if (canReach) visit(x + 2 * dx, y + 2 * dy);
    }
  },

  // One step ahead or, beyond the river, also to the side.
  [KIND.pawn]: (_position, x, y, color, visit) => {
    const rowAhead = color === RED ? y + 1 : y - 1;
    visit(x, rowAhead);
    if (isOwnSide(y, color)) return;
    visit(x + 1, y);
    visit(x - 1, y);
  },
};

/** The points that a piece can move to, column by column. Includes moves that leave its own king in check. */
export function targetsOf(position: Position, from: number): number[] {
  const piece = position[from]!;
  const color = colorOf(piece);
  const findMoves = MOVE_FINDERS[kindOf(piece)];

  const targets: number[] = [];
  const addTarget = (x: number, y: number) => {
    if (!isOnBoard(x, y)) return;
    const point = pointAt(x, y);
    const isOwnPiece = colorOf(position[point]!) === color;
    if (!isOwnPiece) targets.push(point);
  };

  findMoves?.(position, columnOf(from), rowOf(from), color, addTarget);

  return targets.sort((a, b) => a - b);
}

export interface Move {
  from: number;
  to: number;
}

/** All moves of a color, including those that leave its own king in check. */
export function allMoves(position: Position, color: number): Move[] {
  const moves: Move[] = [];
  for (let from = 0; from < position.length; from++) {
    const isOwnPiece = colorOf(position[from]!) === color;
    if (!isOwnPiece) continue;
    for (const to of targetsOf(position, from)) moves.push({ from, to });
  }
  return moves;
}

const kingPoint = (position: Position, color: number) => position.indexOf(codeOf({ Color: color, Val: KIND.king }));

/** Whether the two kings are in the same column with nothing between them. */
export function areKingsFacing(position: Position): boolean {
  const kings = [kingPoint(position, RED), kingPoint(position, BLACK)];
  const [firstPoint, lastPoint] = [Math.min(...kings), Math.max(...kings)];
  if (columnOf(firstPoint) !== columnOf(lastPoint)) return false;
  const pointsBetween = position.slice(firstPoint + 1, lastPoint);
  return pointsBetween.every((code) => !code);
}

/** Whether the king of a color could be captured. */
export function isInCheck(position: Position, color: number): boolean {
  const king = kingPoint(position, color);
  return areKingsFacing(position) || allMoves(position, otherColor(color)).some(({ to }) => to === king);
}

/** The moves that don't leave the color's own king in check. A player who has none loses the game. */
export const legalMoves = (position: Position, color: number): Move[] =>
  allMoves(position, color).filter(({ from, to }) => !isInCheck(movePiece(position, from, to), color));
