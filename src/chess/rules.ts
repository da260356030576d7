import {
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
const isInPalace = (x: number, y: number) => x >= 3 && x <= 5 && (y <= 2 || y >= 7);
/** Whether a row is on the side where the colour starts. */
const isOwnSide = (y: number, color: number) => y < 5 === (color === RED);

/**
 * Calls `visit` with the column and row of each point that a piece could reach. These may be outside the board or hold
 * a piece of the same colour; `targetsOf` leaves those out.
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
  (position, x, y, _color, visit) => {
    for (const [dx, dy] of STRAIGHT) {
      let blockers = 0;
      for (let [cx, cy] = [x + dx, y + dy]; blockers <= blockerLimit && isOnBoard(cx, cy); cx += dx, cy += dy) {
        const isFree = !position[pointAt(cx, cy)];
        if (isFree ? !blockers : blockers === blockerLimit) visit(cx, cy);
        if (!isFree) blockers++;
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

  [KIND.knight]: (position, x, y, _color, visit) => {
    for (const [dx, dy] of STRAIGHT) {
      if (!isOnBoard(x + dx, y + dy) || position[pointAt(x + dx, y + dy)]) continue;
      for (const side of [1, -1]) visit(x + 2 * dx + side * dy, y + 2 * dy + side * dx);
    }
  },

  [KIND.elephant]: (position, x, y, color, visit) => {
    for (const [dx, dy] of DIAGONAL) {
      const isFree = isOnBoard(x + dx, y + dy) && !position[pointAt(x + dx, y + dy)];
      if (isFree && isOwnSide(y + 2 * dy, color)) visit(x + 2 * dx, y + 2 * dy);
    }
  },

  [KIND.pawn]: (_position, x, y, color, visit) => {
    visit(x, color === RED ? y + 1 : y - 1);
    if (isOwnSide(y, color)) return;
    visit(x + 1, y);
    visit(x - 1, y);
  },
};

/** The points that a piece can move to, column by column. Includes moves that leave its own king in check. */
export function targetsOf(position: Position, from: number): number[] {
  const color = colorOf(position[from]!);
  const targets: number[] = [];
  MOVE_FINDERS[kindOf(position[from]!)]?.(position, columnOf(from), rowOf(from), color, (x, y) => {
    if (isOnBoard(x, y) && colorOf(position[pointAt(x, y)]!) !== color) targets.push(pointAt(x, y));
  });
  return targets.sort((a, b) => a - b);
}

export interface Move {
  from: number;
  to: number;
}

/** All moves of a colour, including those that leave its own king in check. */
export function allMoves(position: Position, color: number): Move[] {
  const moves: Move[] = [];
  for (let from = 0; from < position.length; from++) {
    if (colorOf(position[from]!) === color) for (const to of targetsOf(position, from)) moves.push({ from, to });
  }
  return moves;
}

const kingPoint = (position: Position, color: number) => position.indexOf(10 * color + KIND.king);

/** Whether the two kings are in the same column with nothing between them. */
function kingsFace(position: Position): boolean {
  const [firstKing, secondKing] = [kingPoint(position, 1), kingPoint(position, 2)].sort((a, b) => a - b) as [
    number,
    number,
  ];
  return (
    columnOf(firstKing) === columnOf(secondKing) && position.slice(firstKing + 1, secondKing).every((code) => !code)
  );
}

/** Whether the king of a colour could be captured. */
export function isInCheck(position: Position, color: number): boolean {
  const king = kingPoint(position, color);
  return kingsFace(position) || allMoves(position, otherColor(color)).some(({ to }) => to === king);
}

/** The moves that don't leave the colour's own king in check. A player who has none loses the game. */
export const legalMoves = (position: Position, color: number): Move[] =>
  allMoves(position, color).filter(({ from, to }) => !isInCheck(movePiece(position, from, to), color));
