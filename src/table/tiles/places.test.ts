/*
 * Checks where tiles land in the 3D scene and how they are turned, without drawing anything. Tests
 * that need a board fill its seats, call `placesOf` with seat 0 as the viewer, and look up poses
 * in the map it returns. That map is keyed by tile object, so a lookup must use the very object
 * that was put on the board, not an equal one.
 */
import { expect, test } from 'vitest';
import { emptyBoard, type Tile } from '../board/Board.ts';
import { emptyHandState } from '../board/HandState.ts';
import { tiles } from '../board/notation.ts';
import { sortHand } from '../board/order.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { viewOf } from '../protocol/seats.ts';
import { placesOf, ROW_PLACES, shownDiscardPose } from './places.ts';

/** Returns the bottom row of the first seat's meld, from left to right. The tile that lies sideways is in brackets. */
function meldLayout(code: number, text: string, from: number, at: number, seats = 4): string {
  const board = emptyBoard(seats);
  const meld = { code, tiles: tiles(text).map((tile, k) => (k === at ? { ...tile, owner: from } : tile)) };
  board.seats[0]!.melds = [meld];

  const sides = (seat: number) => viewOf(seat, seats, 0);
  const places = placesOf(board, emptyHandState(), sides, {
    rowPlaces: ROW_PLACES,
    sortTiles: ({ hand }) => sortHand(hand),
  });

  // Tiles without a shadow lie on top of others, so this drops the upper tile of a kong.
  const bottomRow = meld.tiles.map((tile) => ({ tile, ...places.get(tile)! })).filter(({ hasShadow }) => hasShadow);
  const names = bottomRow
    .sort((a, b) => b.x - a.x)
    .map(({ tile, turn }) => (turn[1] === 90 ? tile.value : [tile.value]));

  // A bare number is a tile at 90 degrees, a nested array one at another angle: `[5,5,[5]]` has
  // its right tile sideways.
  return JSON.stringify(names);
}

// The sideways column is 3 minus the number of seats to the giver: 1 gives column 2, on the right,
// and 3 gives column 0. Seat 0 holds the meld itself, so nothing counts as claimed.
test.each([
  ['in a meld, a tile from the next player lies sideways on the right', 1, '[5,5,[5]]'],
  ['in a meld, a tile from the player opposite lies sideways in the middle', 2, '[5,[5],5]'],
  ['in a meld, a tile from the previous player lies sideways on the left', 3, '[[5],5,5]'],
  ['in a meld with only the player’s own tiles, none lies sideways', 0, '[5,5,5]'],
])('%s', (_, from, groups) => {
  expect(meldLayout(Opt_Enum_MJ.OPT_PENG, '中中中', from, 0)).toBe(groups);
  // The claimed tile comes last here, yet must move into the bottom row, or the sender could not
  // be read from the layout.
  expect(meldLayout(Opt_Enum_MJ.OPT_MGANG, '中中中中', from, 3)).toBe(groups);
});

test('a run (three tiles in sequence) keeps its order, and at a table for three, a tile from the player on the left lies sideways on the left', () => {
  // Sorted by giver, the 14 would move to column 0 and break the sequence.
  expect(meldLayout(Opt_Enum_MJ.OPT_CHI, '456条', 3, 1)).toBe('[13,[14],15]');
  expect(meldLayout(Opt_Enum_MJ.OPT_PENG, '中中中', 2, 0, 3)).toBe('[[5],5,5]');
});

test('tiles lie in front of the player they belong to: the next one sits on the right, the previous one on the left', () => {
  const sideOf = ({ x, z }: { x: number; z: number }) => {
    if (Math.abs(x) < Math.abs(z)) return z < 0 ? 'near' : 'far';
    return x < 0 ? 'right' : 'left';
  };
  // The pose starts at x 0, z -0.95. A quarter turn for view 1 makes that x -0.95, z 0, which is
  // the viewer's right.
  expect([0, 1, 2, 3].map((view) => sideOf(shownDiscardPose(view)))).toEqual(['near', 'right', 'far', 'left']);
});

test('the player sees the open tiles of the player opposite the right way up', () => {
  const board = emptyBoard(4);
  for (const seat of board.seats) {
    seat.discards = tiles('1条');
    seat.melds = [{ code: Opt_Enum_MJ.OPT_PENG, tiles: tiles('中中中') }];
    // Without `facing`, these tiles would stand upright and their turn could not match that of a
    // discard.
    seat.hand = tiles('5万').map((tile) => ({ ...tile, facing: 'up' }));
  }

  const places = placesOf(board, emptyHandState(), (seat) => viewOf(seat, 4, 0), {
    rowPlaces: ROW_PLACES,
    sortTiles: ({ hand }) => hand,
  });

  const [own, , opposite] = board.seats;
  const directionOfDiscard = places.get(own!.discards[0]!)!.turn;
  const oppositeTiles = [...opposite!.discards, ...opposite!.melds[0]!.tiles, ...opposite!.hand];
  // For the opposite side, 90 + 180 gives 270, which `turnToSide` turns back to 90 for face-up
  // tiles.
  for (const tile of oppositeTiles) expect(places.get(tile)!.turn).toEqual(directionOfDiscard);
});

test('claimed tiles, which lie sideways in a meld, are never upside down for the viewer', () => {
  const board = emptyBoard(4);
  const [claimed] = tiles('发');
  const meld = { code: Opt_Enum_MJ.OPT_PENG, tiles: [{ ...claimed!, owner: 0 }, ...tiles('发发')] };
  // Each seat needs its own copies. With shared tile objects, the seat placed last would overwrite
  // the poses of the others.
  for (const seat of board.seats.slice(1)) seat.melds = [structuredClone(meld)];

  const places = placesOf(board, emptyHandState(), (seat) => viewOf(seat, 4, 0), {
    rowPlaces: ROW_PLACES,
    sortTiles: ({ hand }) => hand,
  });

  const [, right, , left] = board.seats.map(({ melds }) => melds[0]?.tiles[0]);
  const upright = 90;
  // Sideways tiles start at 0 degrees. The right side adds 90; the left adds 270, which is turned
  // around to 90.
  expect([right, left].map((tile) => places.get(tile!)!.turn[1])).toEqual([upright, upright]);
});

test('another player’s hand stays in place when they draw, and a tile drawn opposite is never under the name panel', () => {
  /** Left edge of the area next to the panel, in units of the 3D scene. Positive `x` is to the viewer's left. */
  const panelEdge = 0.96;
  // Half of 0.3 * 0.45 is 0.0675, rounded up.
  const halfTile = 0.07;

  for (const meldCount of [0, 1, 2, 3, 4]) {
    const board = emptyBoard(4);
    for (const seat of board.seats) {
      seat.melds = Array.from({ length: meldCount }, () => ({ code: Opt_Enum_MJ.OPT_PENG, tiles: tiles('中中中') }));
      // Leaves 13, 10, 7, 4 or 1 tiles. Each count has remainder 1 when divided by 3, so the line
      // already reserves room for a drawn tile.
      seat.hand = tiles('1111222233334条').slice(3 * meldCount);
    }

    const arrangement = { rowPlaces: ROW_PLACES, sortTiles: ({ hand }: { hand: Tile[] }) => hand };
    const findPlaces = () => placesOf(board, emptyHandState(), (seat) => viewOf(seat, 4, 0), arrangement);
    const before = findPlaces();
    for (const seat of board.seats) seat.drawn = tiles('9条');
    const after = findPlaces();

    // `hand[0]` is the hand tile nearest to the drawn one.
    for (const { hand } of board.seats.slice(1)) expect(after.get(hand[0]!)).toEqual(before.get(hand[0]!));
    const drawnOpposite = after.get(board.seats[2]!.drawn[0]!)!;
    // With four melds the line is 2.07 long. Half of that exceeds the reach of 0.94, so the line
    // shifts by 0.095.
    expect(drawnOpposite.x + halfTile).toBeLessThan(panelEdge);
  }
});

test('several tiles that the player has drawn at once cover neither each other nor the hand', () => {
  const board = emptyBoard(4);
  const own = board.seats[0]!;
  own.hand = tiles('1112223334445条');
  // Makes 15 tiles, one more than fit across the screen, so this also covers the shift for surplus
  // tiles.
  own.drawn = tiles('67条');

  const places = placesOf(board, emptyHandState(), (seat) => viewOf(seat, 4, 0), {
    rowPlaces: ROW_PLACES,
    sortTiles: ({ hand }) => hand,
  });

  const positions = [...own.hand, ...own.drawn].map((tile) => places.get(tile)!.x);
  const tileWidth = Math.abs(positions[1]! - positions[0]!);
  // Drawn tiles run to the right and the hand to the left, so neighbors are only adjacent after
  // sorting.
  const sorted = positions.toSorted((a, b) => a - b);
  const distances = sorted.slice(1).map((x, index) => x - sorted[index]!);
  expect(Math.min(...distances)).toBeCloseTo(tileWidth);
});
