/** A tile of the hand on the board, with its marker. */
interface Tile {
  readonly value: number;
  readonly marker: number;
  readonly isLifted: boolean;
}

export type Direction = 'left' | 'right';
type Side = Direction | 'centre';

/** A place in a row. It keeps its shift, no matter which tile is there. Some slots at the ends of a row are free. */
interface Slot {
  readonly tile: Tile | null;
  readonly row: number;
  readonly column: number;
  /** Original position of the slot, without its shift. */
  readonly x: number;
  readonly y: number;
  readonly home: Side;
  /** The half of the row with which the slot moves. The middle of a row joins the half that has moved it. */
  readonly side: Side;
  /** The direction in which the slot was swiped; null after a swipe back. */
  readonly swiped: Direction | null;
  /** Current horizontal distance from `x`. */
  readonly shift: number;
}

export type HandRows = readonly Slot[];

export const TILE_SIZE = [96, 131] as const;
const [WIDTH, HEIGHT] = TILE_SIZE;
export const TILES_PER_ROW = 7;
const ROW_STEP = 140;
const SWIPE_SHIFT = 20;
const LIFT_HEIGHT = 10;
/** Number of free slots at each end. A long row only has room for one. */
const freeSlotCount = (length: number) => (length > 5 ? 1 : 2);

const sideOf = (x: number): Side => (x < -10 ? 'left' : x > 10 ? 'right' : 'centre');

/** Returns the current position of the slot's tile. */
export const tilePosition = ({ tile, x, y, shift }: Slot) => ({
  x: x + shift,
  y: y + (tile?.isLifted ? LIFT_HEIGHT : 0),
});

/** Arranges tiles in rows of seven. */
export function layOut(tiles: readonly Omit<Tile, 'isLifted'>[]): HandRows {
  const rows = Math.ceil(tiles.length / TILES_PER_ROW);
  return Array.from({ length: rows }, (_, row) => {
    const rowTiles = tiles.slice(row * TILES_PER_ROW, (row + 1) * TILES_PER_ROW);
    return rowOf(rowTiles, row, rows > 1 ? 40 - ROW_STEP * row : 0);
  }).flat();
}

function rowOf(tiles: readonly Omit<Tile, 'isLifted'>[], row: number, y: number): Slot[] {
  const { length } = tiles;
  const firstX = -Math.floor(length / 2) * (WIDTH + 1) + (length % 2 ? 0 : WIDTH / 2);
  const lastX = firstX + (length - 1) * (WIDTH + 1);
  const slot = (tile: Tile | null, column: number, x: number): Slot => {
    const side = sideOf(x);
    return { tile, row, column, x, y, home: side, side, swiped: null, shift: 0 };
  };
  const freeOffsets = Array.from({ length: freeSlotCount(length) }, (_, slotIndex) => slotIndex + 1);
  return [
    ...tiles.map((tile, column) => slot({ ...tile, isLifted: false }, column, firstX + column * (WIDTH + 1))),
    ...freeOffsets.map((offset) => slot(null, -offset, firstX - offset * WIDTH)),
    ...freeOffsets.map((offset) => slot(null, length - 1 + offset, lastX + offset * WIDTH)),
  ];
}

export function toggleLift(slots: HandRows, slotIndex: number): HandRows {
  const tile = slots[slotIndex]?.tile;
  return tile ? changeSlot(slots, slotIndex, { tile: { ...tile, isLifted: !tile.isLifted } }) : slots;
}

/** Swaps two tiles, or moves a tile to a free slot. Tiles of the same value stay where they are. */
export function swapTiles(slots: HandRows, fromIndex: number, toIndex: number): HandRows {
  const [dragged, other] = [slots[fromIndex]!.tile, slots[toIndex]!.tile];
  if (dragged?.value === other?.value) return slots;
  return changeSlot(changeSlot(slots, fromIndex, { tile: other }), toIndex, { tile: dragged });
}

/**
 * Opens a gap next to a tile by moving it and all tiles beyond it outwards, or closes that gap again. Swipes that would
 * make tiles overlap are ignored.
 */
export function swipeTile(slots: HandRows, slotIndex: number, swipeDirection: Direction): HandRows {
  const { home, x, swiped, row, column, side } = slots[slotIndex]!;
  const isBack = swiped !== null && swiped !== swipeDirection;
  const isInwards = swipeDirection === 'left' ? x > 5 : x < -5;
  if (swiped === swipeDirection || (isInwards && !isBack)) return slots;
  // When the middle tile is swiped back, it still moves with the half that it came from, to close the gap.
  const joinedSide = home !== 'centre' ? side : isBack ? swiped : swipeDirection;
  const step = swipeDirection === 'left' ? -SWIPE_SHIFT : SWIPE_SHIFT;
  const changedSlots = changeSlot(slots, slotIndex, { side: joinedSide, swiped: isBack ? null : swipeDirection });
  return changedSlots.map((slot) => {
    const isBeyond = joinedSide === 'left' ? slot.column <= column : slot.column >= column;
    const isMoving = slot.row === row && slot.side === joinedSide && isBeyond;
    return isMoving ? { ...slot, shift: slot.shift + step } : slot;
  });
}

/** Returns the index of the slot at this point, or -1 if there is none. */
export function slotAt(slots: HandRows, point: { x: number; y: number }): number {
  return slots.findIndex((slot) => {
    const { x, y } = tilePosition(slot);
    return Math.abs(point.x - x) <= WIDTH / 2 && Math.abs(point.y - y) <= HEIGHT / 2;
  });
}

function changeSlot(slots: HandRows, slotIndex: number, change: Partial<Slot>): HandRows {
  return slots.map((slot, index) => (index === slotIndex ? { ...slot, ...change } : slot));
}
