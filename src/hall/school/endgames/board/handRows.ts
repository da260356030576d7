/** A tile of the hand on the board, with its marker. */
export interface Tile {
  readonly value: number;
  readonly marker: number;
  readonly isLifted: boolean;
}

export type Direction = 'left' | 'right';
type Side = Direction | 'centre';

/** A place in a row. It keeps its shifts, whichever tile lies there; at the ends of a row some are free. */
export interface Slot {
  readonly tile: Tile | null;
  readonly row: number;
  readonly column: number;
  /** Where it was laid out. */
  readonly x: number;
  readonly y: number;
  readonly home: Side;
  /** The half with which it moves now: the middle of a row joins the one that moved it. */
  readonly side: Side;
  /** Where a swipe on it has put it, until one back. */
  readonly swiped: Direction | null;
  /** From `x`. */
  readonly shift: number;
}

export type HandRows = readonly Slot[];

export const TILE = [96, 131] as const;
const [WIDTH, HEIGHT] = TILE;
export const IN_ROW = 7;
const ROW_STEP = 140;
const SHIFT = 20;
const LIFT = 10;
/** Free places beyond each end: a long row has room for one. */
const freeFor = (length: number) => (length > 5 ? 1 : 2);

const sideOf = (x: number): Side => (x < -10 ? 'left' : x > 10 ? 'right' : 'centre');

/** Where the slot's tile lies now. */
export const placeOf = ({ tile, x, y, shift }: Slot) => ({ x: x + shift, y: y + (tile?.isLifted ? LIFT : 0) });

/** Lays tiles out in rows of seven. */
export function layOut(tiles: readonly Omit<Tile, 'isLifted'>[]): HandRows {
  const rows = Math.ceil(tiles.length / IN_ROW);
  return Array.from({ length: rows }, (_, row) => {
    const own = tiles.slice(row * IN_ROW, (row + 1) * IN_ROW);
    return rowOf(own, row, rows > 1 ? 40 - ROW_STEP * row : 0);
  }).flat();
}

function rowOf(tiles: readonly Omit<Tile, 'isLifted'>[], row: number, y: number): Slot[] {
  const { length } = tiles;
  const first = -Math.floor(length / 2) * (WIDTH + 1) + (length % 2 ? 0 : WIDTH / 2);
  const last = first + (length - 1) * (WIDTH + 1);
  const slot = (tile: Tile | null, column: number, x: number): Slot => {
    const side = sideOf(x);
    return { tile, row, column, x, y, home: side, side, swiped: null, shift: 0 };
  };
  const free = Array.from({ length: freeFor(length) }, (_, at) => at + 1);
  return [
    ...tiles.map((tile, column) => slot({ ...tile, isLifted: false }, column, first + column * (WIDTH + 1))),
    ...free.map((away) => slot(null, -away, first - away * WIDTH)),
    ...free.map((away) => slot(null, length - 1 + away, last + away * WIDTH)),
  ];
}

export function lift(slots: HandRows, at: number): HandRows {
  const tile = slots[at]?.tile;
  return tile ? replaced(slots, at, { tile: { ...tile, isLifted: !tile.isLifted } }) : slots;
}

/** Two tiles change places; onto a free place one simply moves. Equal ones stay. */
export function swap(slots: HandRows, from: number, to: number): HandRows {
  const [one, other] = [slots[from]!.tile, slots[to]!.tile];
  if (one?.value === other?.value) return slots;
  return replaced(replaced(slots, from, { tile: other }), to, { tile: one });
}

/**
 * Opens a gap beside a tile by moving it and all beyond it outwards, or closes that gap again. What would push tiles
 * over each other changes nothing.
 */
export function swipe(slots: HandRows, at: number, way: Direction): HandRows {
  const { home, x, swiped, row, column, side } = slots[at]!;
  const isBack = swiped !== null && swiped !== way;
  const isInwards = way === 'left' ? x > 5 : x < -5;
  if (swiped === way || (isInwards && !isBack)) return slots;
  // Back in the middle it still closes the gap with the half it came from.
  const joined = home !== 'centre' ? side : isBack ? swiped : way;
  const step = way === 'left' ? -SHIFT : SHIFT;
  const changed = replaced(slots, at, { side: joined, swiped: isBack ? null : way });
  return changed.map((slot) => {
    const isBeyond = joined === 'left' ? slot.column <= column : slot.column >= column;
    const moves = slot.row === row && slot.side === joined && isBeyond;
    return moves ? { ...slot, shift: slot.shift + step } : slot;
  });
}

/** The slot whose tile, or free place, covers a point. */
export function slotAt(slots: HandRows, point: { x: number; y: number }): number {
  return slots.findIndex((slot) => {
    const { x, y } = placeOf(slot);
    return Math.abs(point.x - x) <= WIDTH / 2 && Math.abs(point.y - y) <= HEIGHT / 2;
  });
}

function replaced(slots: HandRows, at: number, change: Partial<Slot>): HandRows {
  return slots.map((slot, index) => (index === at ? { ...slot, ...change } : slot));
}
