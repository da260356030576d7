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

/** The piece on each point, column by column: 0 for none, otherwise color and kind as one number. */
export type Position = readonly number[];

export const pointAt = (x: number, y: number): number => x * YCount + y;
export const columnOf = (point: number): number => Math.floor(point / YCount);
export const rowOf = (point: number): number => point % YCount;

export const codeOf = ({ Color, Val }: Pick<Piece, 'Color' | 'Val'>): number => 10 * Color + Val;
/** Returns 0 for an empty point. */
export const colorOf = (code: number): number => Math.floor(code / 10);
export const kindOf = (code: number): number => code % 10;
export const colorOfSeat = (seat: number): number => (seat === 0 ? RED : BLACK);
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

const RED_OPENING: readonly Piece[] = [
  ...BACK_ROW.map((Val, X_AXIS) => ({ X_AXIS, Y_AXIS: 0, Val, Color: RED })),
  ...[1, 7].map((X_AXIS) => ({ X_AXIS, Y_AXIS: 2, Val: cannon, Color: RED })),
  ...[0, 2, 4, 6, 8].map((X_AXIS) => ({ X_AXIS, Y_AXIS: 3, Val: pawn, Color: RED })),
];
/** Black's pieces mirror those of red on the other side. */
const BLACK_OPENING = RED_OPENING.map((piece) => ({ ...piece, Y_AXIS: YCount - 1 - piece.Y_AXIS, Color: BLACK }));

export const openingPosition = (): Position => positionOf([...RED_OPENING, ...BLACK_OPENING]);

/**
 * Whether a color has already moved, and so has a move to take back. Red moves first. The result is false if all moved
 * pieces are back on their points.
 */
export function hasMoved(position: Position, color: number): boolean {
  const opening = openingPosition();
  // What is now on the points that differ from the opening: a piece, or 0 if the point is empty.
  const changes = position.filter((code, point) => code !== opening[point]);
  if (color === RED) return changes.length > 0;

  // Each move changes two points, so black has moved if more than two differ from the opening.
  if (changes.length > 2) return true;

  // Red may have moved back. Then black has moved if one of its pieces is on a new point.
  return changes.some((code) => colorOf(code) === BLACK);
}
