/*
 * These tests run the board's pure slot functions on generated hands: first the layout, then
 * random swipes, then swapping, lifting and hit testing. The functions return slot lists instead
 * of changing the one they get, so a test can keep an earlier list and compare it with a later
 * one.
 */
import { expect, test } from 'vitest';
import {
  type Direction,
  type HandRows,
  layOut,
  slotAt,
  swapTiles,
  swipeTile,
  TILE_SIZE,
  tilePosition,
  toggleLift,
} from './handRows.ts';

/**
 * Neighbouring tiles share a value in pairs: tiles 0 and 1 are 10, and tile 7 is 10 + floor(7 / 2)
 * = 13. Only the first tile has a marker, so it can be recognised after a move.
 */
const hand = (count: number) =>
  layOut(Array.from({ length: count }, (_, at) => ({ value: 10 + Math.floor(at / 2), marker: at === 0 ? 5 : -1 })));
const free = (slots: HandRows) => slots.filter(({ tile }) => !tile);
const shifts = (slots: HandRows) => slots.map(({ shift }) => shift);

// With 13 tiles, the second row has six and starts at -3 × 97 + 48 = -243, so it ends at -243 + 5
// × 97 = 242.
test.each([
  [5, [0], [-194, 194], 4],
  [13, [40, -100], [-291, 291, -243, 242], 2 + 2],
  [14, [40, -100], [-291, 291, -291, 291], 2 + 2],
])(
  'on the teaching board, %i tiles are placed in rows of seven, with free slots at the ends',
  (count, heights, ends, places) => {
    const slots = hand(count);
    const tiles = slots.filter(({ tile }) => tile);
    expect([...new Set(tiles.map(({ y }) => y))]).toEqual(heights);

    const xs = heights.flatMap((height) => {
      const row = tiles.filter(({ y }) => y === height).map(({ x }) => x);
      return [Math.min(...row), Math.max(...row)];
    });
    expect([xs, free(slots).length]).toEqual([ends, places]);
  },
);

test('on the teaching board, swiped tiles never overlap, and they return to their places when they are swiped back', () => {
  // The fixed seed repeats the same swipes in every run, so a failure can be reproduced.
  let seed = 1;
  const randomBelow = (below: number) => {
    seed = (seed * 48271) % 2147483647;
    return seed % below;
  };

  const tileWidth = TILE_SIZE[0];
  for (let round = 0; round < 300; round++) {
    const start = hand(1 + randomBelow(14));
    let slots = start;
    for (let step = 0; step < 12; step++)
      slots = swipeTile(slots, randomBelow(slots.length), randomBelow(2) ? 'left' : 'right');
    for (const row of new Set(slots.map((slot) => slot.row))) {
      // Free slots are checked too. They are exactly one tile width from their neighbour, hence
      // the "or equal" below.
      const xs = slots.filter((slot) => slot.row === row).map((slot) => tilePosition(slot).x);
      xs.sort((a, b) => a - b);
      for (const [at, x] of xs.slice(1).entries()) expect(x - xs[at]!).toBeGreaterThanOrEqual(tileWidth);
    }
    const back: Record<Direction, Direction> = { left: 'right', right: 'left' };
    // The loop walks the list as it was before the first swipe back. That is fine because a swipe
    // only changes the `swiped` of its own slot.
    for (const [at, { swiped }] of slots.entries()) if (swiped) slots = swipeTile(slots, at, back[swiped]);
    // Only the shifts are compared, since a middle slot keeps the `side` it joined even after it
    // is swiped back.
    expect(shifts(slots)).toEqual(shifts(start));
  }
});

test('a tile that is moved onto another one swaps places with it, keeps its marker and stays lifted', () => {
  const slots = toggleLift(hand(14), 0);
  // Slots 7 and 8 are the free ones of the first row, so slot 9 holds tile 7, the first of the
  // second row.
  const changed = swapTiles(slots, 0, 9);

  expect([changed[9]!.tile, changed[0]!.tile!.value]).toEqual([{ value: 10, marker: 5, isLifted: true }, 13]);
  expect(tilePosition(changed[9]!).y).toBe(-90);

  const end = slots.findIndex(({ tile }) => !tile);
  const moved = swapTiles(slots, 0, end);

  expect([moved[0]!.tile, moved[end]!.tile!.value, free(moved).length]).toEqual([null, 10, 4]);
  // Tiles 0 and 1 have the same value, so nothing changes.
  expect(swapTiles(slots, 0, 1)).toBe(slots);
  expect([slotAt(slots, tilePosition(slots[9]!)), slotAt(slots, { x: 0, y: 300 })]).toEqual([9, -1]);
});
