/** A tile on the teaching board, with the marker that the streamer gave it. */
interface Tile {
  readonly value: number;
  readonly marker: number;
  readonly isLifted: boolean;
}

export type Direction = 'left' | 'right';
type Side = Direction | 'centre';

/**
 * A place for a tile in a row of the teaching board. Swiping a tile shifts its slot sideways to open a gap, and the
 * slot stays there if tiles swap places. Some slots at the ends of a row are free.
 */
interface Slot {
  readonly tile: Tile | null;
  readonly row: number;
  readonly column: number;
  /** Original position of the slot, without its shift. */
  readonly x: number;
  readonly y: number;
  readonly home: Side;
  /**
   * Slots in the same half of a row are shifted together. The middle slot joins the half to whose side it is swiped.
   */
  readonly side: Side;
  /** The direction in which the slot was swiped; null after a swipe back. */
  readonly swiped: Direction | null;
  /** How far swipes have moved the slot from `x`. */
  readonly shift: number;
}

export type HandRows = readonly Slot[];

export const TILE_SIZE = [96, 131] as const;
const [WIDTH, HEIGHT] = TILE_SIZE;
export const TILES_PER_ROW = 7;
/** Distance between the centers of two neighboring tiles. */
const TILE_STEP = WIDTH + 1;
/** Vertical position of the first of several rows, and the distance between two rows. A single row is at 0. */
const FIRST_ROW_Y = 40;
const ROW_STEP = 140;
/** A slot at most this far from the center is the middle of its row. */
const CENTRE_RADIUS = 10;
const SWIPE_SHIFT = 20;
const LIFT_HEIGHT = 10;
/** Number of free slots at each end of a row. A long row only has room for one. */
const freeSlotCount = (length: number) => (length > 5 ? 1 : 2);

function sideOf(x: number): Side {
  if (Math.abs(x) <= CENTRE_RADIUS) return 'centre';
  return x < 0 ? 'left' : 'right';
}

/** Returns the current position of the slot's tile. */
export const tilePosition = ({ tile, x, y, shift }: Slot) => ({
  x: x + shift,
  y: y + (tile?.isLifted ? LIFT_HEIGHT : 0),
});

/** Arranges the tiles of the teaching board in rows of seven. */
export function layOut(tiles: readonly Omit<Tile, 'isLifted'>[]): HandRows {
  const rowCount = Math.ceil(tiles.length / TILES_PER_ROW);
  const slots: Slot[] = [];
  for (let row = 0; row < rowCount; row++) {
    const rowTiles = tiles.slice(row * TILES_PER_ROW, (row + 1) * TILES_PER_ROW);
    const y = rowCount > 1 ? FIRST_ROW_Y - ROW_STEP * row : 0;
    slots.push(...createRow(rowTiles, row, y));
  }

  return slots;
}

/**
 * Creates the slots of one row: first those with tiles, then the free ones at both ends. Columns are counted from the
 * first tile, so the free slots to its left have negative ones.
 */
function createRow(tiles: readonly Omit<Tile, 'isLifted'>[], row: number, y: number): Slot[] {
  const createSlot = (tile: Tile | null, column: number, x: number): Slot => {
    const home = sideOf(x);
    return { tile, row, column, x, y, home, side: home, swiped: null, shift: 0 };
  };

  const firstX = firstTileX(tiles.length);
  const tileSlots = tiles.map((tile, column) => {
    const x = firstX + column * TILE_STEP;
    return createSlot({ ...tile, isLifted: false }, column, x);
  });

  const lastColumn = tiles.length - 1;
  const lastX = firstX + lastColumn * TILE_STEP;
  const leftSlots: Slot[] = [];
  const rightSlots: Slot[] = [];
  for (let distance = 1; distance <= freeSlotCount(tiles.length); distance++) {
    leftSlots.push(createSlot(null, -distance, firstX - distance * WIDTH));
    rightSlots.push(createSlot(null, lastColumn + distance, lastX + distance * WIDTH));
  }

  return [...tileSlots, ...leftSlots, ...rightSlots];
}

/** Returns the horizontal position at which a centered row of tiles starts. */
function firstTileX(tileCount: number): number {
  const isOdd = tileCount % 2 === 1;
  return -Math.floor(tileCount / 2) * TILE_STEP + (isOdd ? 0 : WIDTH / 2);
}

export function toggleLift(slots: HandRows, slotIndex: number): HandRows {
  const tile = slots[slotIndex]?.tile;
  return tile ? changeSlot(slots, slotIndex, { tile: { ...tile, isLifted: !tile.isLifted } }) : slots;
}

/** Swaps two tiles, or moves a tile to a free slot. Tiles of the same value stay where they are. */
export function swapTiles(slots: HandRows, fromIndex: number, toIndex: number): HandRows {
  const draggedTile = slots[fromIndex]!.tile;
  const otherTile = slots[toIndex]!.tile;
  if (draggedTile?.value === otherTile?.value) return slots;

  const changedSlots = changeSlot(slots, fromIndex, { tile: otherTile });
  return changeSlot(changedSlots, toIndex, { tile: draggedTile });
}

/**
 * Opens a gap next to a tile by moving it and all tiles beyond it outwards, or closes that gap again. Swipes that would
 * make tiles overlap are ignored.
 */
export function swipeTile(slots: HandRows, slotIndex: number, swipeDirection: Direction): HandRows {
  const { home, swiped, row, column, side } = slots[slotIndex]!;
  const isAlreadySwiped = swiped === swipeDirection;
  if (isAlreadySwiped) return slots;

  // A tile can only move towards the center of the row to close its gap.
  const hasGap = swiped !== null;
  const isTowardsCentre = home !== 'centre' && home !== swipeDirection;
  if (isTowardsCentre && !hasGap) return slots;

  // The tile moves together with its half of the row. The middle tile joins the half to whose side it is swiped, and
  // swiping it back also moves that half back.
  const movingSide = home === 'centre' ? (swiped ?? swipeDirection) : side;
  const changedSlots = changeSlot(slots, slotIndex, { side: movingSide, swiped: hasGap ? null : swipeDirection });

  // Of this half, only the tile itself and those further out move.
  const isMoving = (slot: Slot) => {
    if (slot.row !== row || slot.side !== movingSide) return false;
    return movingSide === 'left' ? slot.column <= column : slot.column >= column;
  };

  const step = swipeDirection === 'left' ? -SWIPE_SHIFT : SWIPE_SHIFT;
  return changedSlots.map((slot) => (isMoving(slot) ? { ...slot, shift: slot.shift + step } : slot));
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
