/** A piece and its point: columns 0 to 8, and rows 0 to 9 from red's side. */
export interface Piece {
  X_AXIS: number;
  Y_AXIS: number;
  Val: number;
  Color: number;
}

export const XCount = 9;
export const YCount = 10;
export const RED = 1;
export const BLACK = 2;
export const KIND = { rook: 1, knight: 2, elephant: 3, advisor: 4, king: 5, cannon: 6, pawn: 7 } as const;

/** The piece on each point, column by column: 0 for none, otherwise colour and kind as one number. */
export type Position = readonly number[];

export const pointAt = (x: number, y: number): number => x * YCount + y;
export const columnOf = (point: number): number => Math.floor(point / YCount);
export const rowOf = (point: number): number => point % YCount;

const codeOf = ({ Color, Val }: Pick<Piece, 'Color' | 'Val'>): number => 10 * Color + Val;
/** Returns 0 for an empty point. */
export const colorOf = (code: number): number => Math.floor(code / 10);
export const kindOf = (code: number): number => code % 10;
export const otherColor = (color: number): number => RED + BLACK - color;

export function positionOf(pieces: readonly Piece[]): Position {
  const position: number[] = Array(XCount * YCount).fill(0);
  for (const piece of pieces) position[pointAt(piece.X_AXIS, piece.Y_AXIS)] = codeOf(piece);
  return position;
}

export const pieceAt = (position: Position, point: number): Piece => ({
  X_AXIS: columnOf(point),
  Y_AXIS: rowOf(point),
  Val: kindOf(position[point]!),
  Color: colorOf(position[point]!),
});

export const piecesOf = (position: Position): Piece[] =>
  position.flatMap((code, point) => (code ? [pieceAt(position, point)] : []));

/** Returns the position after a piece has moved. */
export function movePiece(position: Position, from: number, to: number): Position {
  const newPosition = [...position];
  newPosition[to] = position[from]!;
  newPosition[from] = 0;
  return newPosition;
}

const { rook, knight, elephant, advisor, king, cannon, pawn } = KIND;
const BACK_ROW = [rook, knight, elephant, advisor, king, advisor, elephant, knight, rook];

/** Red's pieces at the start. Black's pieces mirror them on the other side. */
const RED_OPENING = [
  ...BACK_ROW.map((Val, x) => [x, 0, Val] as const),
  ...[1, 7].map((x) => [x, 2, cannon] as const),
  ...[0, 2, 4, 6, 8].map((x) => [x, 3, pawn] as const),
];

export const openingPosition = (): Position =>
  positionOf(
    RED_OPENING.flatMap(([X_AXIS, y, Val]) => [
      { X_AXIS, Y_AXIS: y, Val, Color: RED },
      { X_AXIS, Y_AXIS: YCount - 1 - y, Val, Color: BLACK },
    ]),
  );

/**
 * Returns whether a colour has already moved, and so has a move to take back. Each move changes two points and red
 * moves first, so black has moved once more than two points differ from the opening.
 */
export const hasMoved = (position: Position, color: number): boolean =>
  openingPosition().filter((code, point) => position[point] !== code).length > (color === RED ? 0 : 2);
