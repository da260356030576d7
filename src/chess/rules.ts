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

type Way = readonly [dx: number, dy: number];

const STRAIGHT: readonly Way[] = [
  [1, 0],
  [-1, 0],
  [0, 1],
  [0, -1],
];
const DIAGONAL: readonly Way[] = [
  [1, 1],
  [1, -1],
  [-1, 1],
  [-1, -1],
];

const isOnBoard = (x: number, y: number) => x >= 0 && x < XCount && y >= 0 && y < YCount;
const isInPalace = (x: number, y: number) => x >= 3 && x <= 5 && (y <= 2 || y >= 7);
/** Whether a row is on the side where the colour starts. */
const isHome = (y: number, color: number) => y < 5 === (color === RED);

/**
 * Calls `go` with the column and row of each point that a piece could reach if it could also capture its own colour.
 */
type Reach = (position: Position, x: number, y: number, color: number, go: (x: number, y: number) => void) => void;

/** Moves along straight lines. A rook or cannon captures over exactly `over` other pieces. */
const line =
  (over: number): Reach =>
  (position, x, y, _color, go) => {
    for (const [dx, dy] of STRAIGHT) {
      let met = 0;
      for (let [cx, cy] = [x + dx, y + dy]; met <= over && isOnBoard(cx, cy); cx += dx, cy += dy) {
        const isFree = !position[pointAt(cx, cy)];
        if (isFree ? !met : met === over) go(cx, cy);
        if (!isFree) met++;
      }
    }
  };

const step =
  (ways: readonly Way[]): Reach =>
  (_position, x, y, _color, go) => {
    for (const [dx, dy] of ways) if (isInPalace(x + dx, y + dy)) go(x + dx, y + dy);
  };

const REACH: Record<number, Reach | undefined> = {
  [KIND.rook]: line(0),
  [KIND.cannon]: line(1),
  [KIND.advisor]: step(DIAGONAL),
  [KIND.king]: step(STRAIGHT),

  [KIND.knight]: (position, x, y, _color, go) => {
    for (const [dx, dy] of STRAIGHT) {
      if (!isOnBoard(x + dx, y + dy) || position[pointAt(x + dx, y + dy)]) continue;
      for (const side of [1, -1]) go(x + 2 * dx + side * dy, y + 2 * dy + side * dx);
    }
  },

  [KIND.elephant]: (position, x, y, color, go) => {
    for (const [dx, dy] of DIAGONAL) {
      const isFree = isOnBoard(x + dx, y + dy) && !position[pointAt(x + dx, y + dy)];
      if (isFree && isHome(y + 2 * dy, color)) go(x + 2 * dx, y + 2 * dy);
    }
  },

  [KIND.pawn]: (_position, x, y, color, go) => {
    go(x, color === RED ? y + 1 : y - 1);
    if (isHome(y, color)) return;
    go(x + 1, y);
    go(x - 1, y);
  },
};

/** The points that a piece can move to, column by column. Includes moves that leave its own king in check. */
export function movesOf(position: Position, from: number): number[] {
  const color = colorOf(position[from]!);
  const found: number[] = [];
  REACH[kindOf(position[from]!)]?.(position, columnOf(from), rowOf(from), color, (x, y) => {
    if (isOnBoard(x, y) && colorOf(position[pointAt(x, y)]!) !== color) found.push(pointAt(x, y));
  });
  return found.sort((a, b) => a - b);
}

export interface Move {
  from: number;
  to: number;
}

/** All moves of a colour, including those that leave its own king in check. */
export function allMoves(position: Position, color: number): Move[] {
  const moves: Move[] = [];
  for (let from = 0; from < position.length; from++) {
    if (colorOf(position[from]!) === color) for (const to of movesOf(position, from)) moves.push({ from, to });
  }
  return moves;
}

const kingOf = (position: Position, color: number) => position.indexOf(10 * color + KIND.king);

/** Whether the two kings are in the same column with nothing between them. */
function kingsFace(position: Position): boolean {
  const [low, high] = [kingOf(position, 1), kingOf(position, 2)].sort((a, b) => a - b) as [number, number];
  return columnOf(low) === columnOf(high) && position.slice(low + 1, high).every((code) => !code);
}

/** Whether the king of a colour could be captured. */
export function isInCheck(position: Position, color: number): boolean {
  const king = kingOf(position, color);
  return kingsFace(position) || allMoves(position, otherColor(color)).some(({ to }) => to === king);
}

/** The moves that leave the colour's own king safe. Without any the game is lost. */
export const legalMoves = (position: Position, color: number): Move[] =>
  allMoves(position, color).filter(({ from, to }) => !isInCheck(movePiece(position, from, to), color));
