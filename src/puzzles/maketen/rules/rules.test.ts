/*
 * Checks the rules of the game on small boards written as text, and on whole games played from the
 * deal to their end. A board usually passes through a move such as removePair or shuffleTiles,
 * which changes the game object in place, and the expectations then read both that object and the
 * tiles the move returned. Because moves alter their board, each case builds a new one. The whole
 * games also keep an account of the tile values, through a callback that playOut runs before each
 * move. Where chance has to be repeatable, Math.random is replaced before the deal.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { Combo } from './Combo.ts';
import { deal, sizeOfMode } from './deal.ts';
import { countDraws, drawPlannedValue } from './draw.ts';
import { cellOf, type Game, landingRow, type Plan, tilesOf } from './Game.ts';
import { bestPair, hasPair, isStuck, isWon } from './judge.ts';
import {
  canShuffle,
  canStillWin,
  drawSupply,
  dropSupply,
  openFirstRow,
  removePair,
  revealNextTiles,
  shuffleTiles,
} from './moves.ts';
import { isPair } from './tiles.ts';

// Without this, the replaced Math.random of one test would stay in force and feed its fixed
// sequence to the tests after it.
afterEach(() => void vi.restoreAllMocks());

/** Makes random numbers the same in every run. */
function seed(seed: number): void {
  // Each number is computed from the one before, so the seed fixes the whole sequence. A seed of 0
  // would give nothing but zeros.
  let last = seed;
  vi.spyOn(Math, 'random').mockImplementation(() => {
    // The product stays below 2^53, so it is exact. With seed 5 the first state is 241355, which
    // gives a random number of about 0.0001. The remainder is smaller than the divisor, so the
    // result stays below 1, as callers of Math.random expect.
    last = (last * 48271) % 2147483647;
    return last / 2147483647;
  });
}

/** Creates a board from text, each column from the top: "." is an empty cell, a value in brackets is face down. */
function board(text: string, supply = 0, reserve: number[] = [], extra: Partial<Game> = {}): Game {
  const columns = text.split('|').map((column) => column.trim().split(/\s+/));
  // The value 0 stands for a tile whose value isn't decided yet, so "(0)" is a hidden tile that
  // gets a value from the pile once it is turned up.
  const tile = (token: string, id: number) => {
    if (token === '.') return null;
    // Brackets are stripped before the conversion: "(18)" becomes 18 and is face down, "18" is
    // face up.
    return { id, value: Number(token.replace(/\W/g, '')), isUp: !token.startsWith('('), isLooked: false };
  };

  // An id tells the position: column 2, row 1 gives 1 + 20 + 1 = 22. This stays unique while
  // columns have at most ten cells. The supply tile has 900, and lastId lies above all of these.
  return {
    columns: columns.map((tokens, column) => tokens.map((token, row) => tile(token, 1 + column * 10 + row))),
    supply: supply ? { id: 900, value: supply, isUp: true, isLooked: false } : null,
    reserve,
    plan: null,
    pile: [],
    rest: 0,
    run: { cleared: 0, turnsWithoutPair: null },
    deadEnds: { count: 0, at: 0 },
    endless: null,
    lastId: 999,
    ...extra,
  };
}

test.each([
  [10, 18, true],
  [11, 17, true],
  [25, 25, true],
  [14, 14, true],
  [10, 10, false],
  [10, 29, false],
  [5, 5, true],
  [1, 2, false],
  [60, 60, true],
  [5, 60, false],
  [36, 36, true],
  [100, 100, false],
])('the tiles %i and %i form a pair in the make-ten game: %s', (a, b, pairs) => {
  // Both orders are checked, because callers pass the two tiles in whatever order they find them.
  expect([isPair(a, b), isPair(b, a)]).toEqual([pairs, pairs]);
});

describe('the end of a game', () => {
  test.each([
    ['the game goes on if the top tiles of two columns form a pair', '10 (1) | 18 (2)', 0, [], 'open'],
    ['a game is lost if the only pair contains a tile that is covered by another', '10 18 (1) | 11 (2)', 0, [], 'dead'],
    ['the game goes on if the supply tile (next to the grid) forms a pair', '10 (1) | 11 (2)', 18, [], 'open'],
    ['the game goes on if a supply tile (next to the grid) can be drawn', '10 (1) | 11 (2)', 0, [3], 'open'],
    ['the game goes on if a column has room for the supply tile', '. 10 (1) | 12 11 (2)', 3, [4], 'open'],
    ['a game is lost if no column has room for the supply tile', '10 (1) | 11 (2)', 3, [4], 'dead'],
    [
      'a game is lost if no more tiles can be drawn, even if there is room for the supply tile',
      '. 10 (1) | . 11 (2)',
      3,
      [],
      'dead',
    ],
    ['a game is won if all tiles are face up', '. 10 1 | . 11 2', 0, [], 'won'],
    ['a game is won if the board is empty', '. . | . .', 0, [], 'won'],
  ] as const)('%s', (_, text, supply, reserve, boardState) => {
    // The table is read-only, so the reserve is copied into an array that the game may change.
    const game = board(text, supply, [...reserve]);
    // The order matters. A won board without a pair and without a reserve, such as ". 10 1 | . 11
    // 2", also counts as stuck, so isWon has to be asked first.
    expect(isWon(game) ? 'won' : isStuck(game) ? 'dead' : 'open').toBe(boardState);
  });
});

// In the first case two tens match the supply tile 18: id 2 in row 1 and id 11 in row 0, so the
// higher one is chosen. In the second case the fives have a row sum of 0, which beats the sum of 2
// for the 10 and the 18.
test.each([
  ['the hint shows the supply tile (next to the grid) with its highest partner', '. 10 | 10 1 | 18 1', 18, [900, 11]],
  ['the hint shows the highest pair on the board if there is no supply tile', '. 10 | . 18 | 5 1 | 5 1', 0, [21, 31]],
  ['the hint shows the first pair if several are at the same height', '5 1 | 5 1 | 5 1', 0, [1, 11]],
  ['no hint is given if no tiles form a pair', '10 | 11 | 12', 0, undefined],
])('%s', (_, text, supply, ids) => {
  // If there is no pair, bestPair returns null and the optional call turns it into undefined,
  // which is why the table expects undefined.
  expect(bestPair(board(text, supply))?.map(({ id }) => id)).toEqual(ids);
});

test('removing a pair turns up the tiles below it, and new tiles fill empty columns from the left', () => {
  // Removing the 10 and the 18 empties two columns, but the reserve holds a single 7. Column 0
  // gets it in its bottom cell and column 1 stays empty. The 3 is already face up, so nothing is
  // turned.
  const game = board('. 10 | . 18 | 3 (4)', 0, [7]);
  const [first, second] = bestPair(game)!;
  const { turnedUpTiles, newTiles } = removePair(game, [first, second]);

  expect(turnedUpTiles).toEqual([]);
  expect(newTiles.map(({ column, tile }) => [column, tile.value])).toEqual([[0, 7]]);
  expect(game.columns.map((column) => column.map((tile) => tile?.value))).toEqual([
    [undefined, 7],
    [undefined, undefined],
    [3, 4],
  ]);

  // No column runs empty here, so the 7 stays in the reserve. The 2 was open before, so only the 1
  // is reported as turned up.
  const next = board('10 (1) | 18 2 (3)', 0, [7]);
  expect(removePair(next, bestPair(next)!).turnedUpTiles.map(({ tile }) => tile.value)).toEqual([1]);
});

describe('the endless game', () => {
  // A plan, even an empty one, makes new tiles take their values from the pile instead of the
  // reserve. Both lists are separate copies, because each is shortened on its own.
  const endless = (text: string, pile: number[]) =>
    board(text, 0, [...pile], { plan: {}, pile: [...pile], endless: { turns: 0, gone: [] } });
  const boardState = ({ columns }: Game) =>
    columns.map((column) =>
      column.map((tile) => (tile ? (tile.isUp ? tile.value : `(${tile.value})`) : '.')).join(' '),
    );

  test('a bomb removes the tiles around it, and the tiles above them fall', () => {
    const game = endless(
      '1 (0) (0) (0) (0) (0) | . . . 62 (0) (0) | . . 2 (0) (0) (0) | 62 (0) (0) (0) (0) (0)',
      [7, 7, 7, 7],
    );

    const [first, second] = bestPair(game)!;
    const { removedTiles, fallenTiles, turnedUpTiles } = removePair(game, [first, second]);

    // Seven around the bomb in the middle, and one next to the other bomb.
    expect([removedTiles.length - 2, fallenTiles.length, turnedUpTiles.length]).toEqual([8, 2, 3]);
    // In column 0 the tiles of rows 0, 1 and 5 survive, so the first two fall to rows 3 and 4.
    // Columns 1 and 2 keep one tile each, which is turned up, moves up one row and gets a new
    // hidden tile below it. Column 3 still has four tiles and needs none.
    expect(boardState(game)).toEqual(['. . . 1 (0) (0)', '. . . . 7 (0)', '. . . . 7 (0)', '. . 7 (0) (0) (0)']);
  });

  test('the tiles removed by a move start with the pair, followed by those that its bombs remove', () => {
    const game = endless('62 (0) (0) (0) | 62 (0) (0) (0)', [7, 7, 7, 7]);
    game.supply = { id: 900, value: 62, isUp: true, isLooked: false };
    const pair = [game.supply, game.columns[0]![0]!];
    const { removedTiles } = removePair(game, pair);
    expect(removedTiles.slice(0, 2).map(({ tile }) => tile)).toEqual(pair);
    // The search around the bomb goes row by row: column 1 in row 0, then columns 0 and 1 in row
    // 1. The 62 in column 1 is removed as a neighbor, but sets off no blast of its own, because
    // only bombs of the pair do.
    expect(removedTiles.slice(2).map(({ cell }) => cell?.column)).toEqual([1, 0, 1]);
  });

  test('an empty column of the endless game gets an open tile and another one below it', () => {
    const game = endless('. 5 | . 5 | 10 (0)', [7, 8, 9]);
    expect(removePair(game, bestPair(game)!).newTiles.map(({ column }) => column)).toEqual([0, 0, 1, 1]);
    // Here each of the two columns keeps a tile, which becomes the open one, so one new tile per
    // column is enough.
    const low = endless('5 (0) | 5 (0) | 10 (0)', [7, 8, 9]);
    expect(removePair(low, bestPair(low)!).newTiles).toHaveLength(2);
    for (const { columns } of [game, low])
      expect(columns.map(([top, below]) => [top!.isUp, below!.isUp])).toEqual(Array(3).fill([true, false]));
  });

  test('the values of removed tiles can be drawn again later, and no more than four equal prop tiles (tiles with an effect) are face up at once', () => {
    const game = endless('5 (0) | 5 (0)', [1, 2, 3, 4, 6, 7]);
    // The removed fives become the twentieth entry, which sends the oldest entry, a 9, back to the
    // pile. The uncovered tiles have drawn their values by then, so the 9 must still be there.
    game.endless!.gone = Array.from({ length: 19 }, () => [9]);
    removePair(game, bestPair(game)!);
    expect(game.pile).toContain(9);
    const crowded = endless('60 (0) | 60 (0) | 60 (0) | 60 (0)', [60, 60, 60, 1]);
    expect(drawPlannedValue(crowded)).toBe(1);
  });
});

test('the supply tile (next to the grid) can only be put on an open tile with an empty cell above it', () => {
  const game = board('1 (2) | . 10 (3) | . . .', 5, [6]);
  expect(game.columns.map(landingRow)).toEqual([-1, 0, -1]);
  // The calls run from left to right on one board. The two refused drops must leave the supply
  // tile in place, or the third could not succeed. The last one fails because the supply tile is
  // gone.
  expect([dropSupply(game, 0), dropSupply(game, 2), dropSupply(game, 1), dropSupply(game, 1)]).toEqual([-1, -1, 0, -1]);
  expect(game.supply).toBeNull();
  const droppedTile = game.columns[1]![0]!;
  expect([droppedTile.value, cellOf(game, droppedTile)]).toEqual([5, { column: 1, row: 0 }]);
});

test('a shuffle produces a pair, and isn’t offered if no two tiles can form one', () => {
  // The hidden 10 and 18 are the one and the nine of bamboo. They form a pair, because one and nine add up to ten.
  const game = board('1 (10) (2) | 3 (18) (4)');
  expect([isStuck(game), canShuffle(game)]).toEqual([true, true]);
  shuffleTiles(game);
  expect(hasPair(game)).toBe(true);
  // The first board has only one open tile, so its values don't matter. The second has two open
  // tiles, but no two of its values match.
  expect([board('1 (1)'), board('1 (2) | 3 (4)')].map(canShuffle)).toEqual([false, false]);
});

test.each([
  ['1 (10) (2) | 3 (18) (4)', 0, true],
  // After a shuffle the player could remove one pair. The last two tiles would then be in the same column, where only
  // the top one can be taken.
  ['7 | 6 (7) (6)', 0, false],
  ['7 | 6 (7) (6)', 2, true],
  ['7 | . 6 (6) | 7', 0, true],
])(
  'the lost board "%s" with %i tiles in the reserve can still be won after a shuffle: %s',
  (text, extra, isWinnable) => {
    // For "7 | 6 (7) (6)" the second column has two tiles above its last one, but only one tile
    // lies elsewhere. Two more in the reserve raise that to three. canStillWin compares counts, so
    // the filler value 5 has no influence.
    expect(canStillWin(board(text, 0, Array(extra).fill(5)))).toBe(isWinnable);
  },
);

/**
 * The first two numbers are the first and last draw that the setting applies to, so it covers all
 * 136 tiles of the planned game.
 */
const EASY: Plan = { strategy: { a: [1, 999, 30] } };

/** Plays to the end by following the hints, with one reveal and one shuffle, and returns whether the game was won. */
function playOut(game: Game, check: () => void): boolean {
  openFirstRow(game);

  for (let turn = 0; turn < 1000; turn++) {
    // Runs before the end is tested, so the final state is checked too.
    check();
    if (isWon(game)) return true;
    if (isStuck(game)) return false;
    const pair = bestPair(game);
    // The shuffle and the reveal take the place of a normal move on their turns, so the pair found
    // above is dropped and searched again on the next turn. Past these branches, a game that isn't
    // stuck and has no pair either has tiles to draw or a supply tile to place, which meets the
    // precondition of drawSupply.
    if (turn === 12) shuffleTiles(game);
    else if (turn === 5) revealNextTiles(game);
    else if (pair) removePair(game, pair);
    else if (!game.supply) drawSupply(game);
    else
      dropSupply(
        game,
        game.columns.findIndex((column) => landingRow(column) >= 0),
      );
  }

  // Reached if a game makes no progress for 1000 turns, for example if the supply tile can't land
  // anywhere.
  throw new Error('the game does not end');
}

test.each([
  ['simple', C10TTL_MODE.SIMPLENESS, null, [36, 12]],
  ['common', C10TTL_MODE.COMMON, null, [75, 25]],
  ['large', C10TTL_MODE.RANK_SCORE, null, [102, 34]],
  ['planned', C10TTL_MODE.DIFFICULTY, EASY, [102, 34]],
])('%s games always end, and no tile is lost or duplicated on the way', (_, mode, plan, [grid, reserve]) => {
  for (let round = 1; round <= 60; round++) {
    // Every round has its own fixed seed, so a failing round can be repeated exactly.
    seed(round * 7919);
    const size = sizeOfMode(mode);
    const game = deal(size, plan);
    expect([tilesOf(game).length, game.reserve.length]).toEqual([grid, reserve]);
    const removed: number[] = [];
    let previous: number[] = [];
    const tilesInPlay = () => [...tilesOf(game), ...(game.supply ? [game.supply] : [])];
    playOut(game, () => {
      const hidden = tilesInPlay().filter(({ value }) => !value).length;
      // In a planned game the pile holds one value for each tile without a value and one for each
      // tile in the reserve. Drawing or revealing a tile must shorten both sides by one. Without a
      // plan this compares 0 with 0.
      expect(game.plan ? game.pile.length : 0).toBe(game.plan ? hidden + game.reserve.length : 0);

      const current = [...tilesInPlay().map(({ value }) => value), ...(game.plan ? game.pile : game.reserve)].filter(
        (value) => value,
      );
      const gone = [...previous];

      // Takes out one copy per match, so equal values are counted properly: from 5, 5, 7 before
      // and 5, 7 now, one 5 is left as gone.
      for (const value of current) if (gone.includes(value)) gone.splice(gone.indexOf(value), 1);
      removed.push(...gone);
      previous = current;

      const all = [...current, ...removed].sort((a, b) => a - b);
      // Each value exists four times, so the values in play and those removed so far must add up
      // to four of each after every move. A value that appears twice would make the list too long.
      expect(all).toEqual(size.values.flatMap((value) => [value, value, value, value]).sort((a, b) => a - b));
    });
  }
});

describe('drawing tiles in levels that make pairs more or less likely', () => {
  const pile = [18, 1, 2, 3, 4];
  // Each of the 30 draws gets a new board and pile, so none affects the next. A rest that exceeds
  // the pile by two means that two tiles were drawn before. Only 18 can form a pair here, with the
  // open 10. An even choice among five values would miss it 30 times in a row in about 0.1 % of
  // runs.
  const drawValues = (plan: Plan, extra: Partial<Game> = {}, text = '10 (0) | 11 (0)') =>
    Array.from({ length: 30 }, () =>
      drawPlannedValue(board(text, 0, [], { plan, pile: [...pile], rest: pile.length + 2, ...extra })),
    );

  test('a drawn tile forms a pair or avoids one, as the settings of the level require', () => {
    expect(new Set(drawValues({ strategy: { a: [1, 5, 100] } }))).toEqual(new Set([18]));
    expect(drawValues({ strategy: { a: [1, 5, -100] } })).not.toContain(18);
    // This is the third tile drawn. If two settings apply to it, the later one counts. If none applies, its value is
    // random.
    expect(drawValues({ strategy: { a: [1, 5, 100], b: [3, 3, -100] } })).not.toContain(18);
    expect(new Set(drawValues({ strategy: { a: [9, 9, 100] } })).size).toBeGreaterThan(2);
  });

  test('a drawn tile that is meant to form a pair equals an open tile if no value left would form a pair', () => {
    // Neither 18 nor 17 is left to match the open 10 or 11, so the 10 is taken, which equals an
    // open tile.
    expect(new Set(drawValues({ strategy: { a: [1, 5, 100] } }, { pile: [1, 10, 2], rest: 3 }))).toEqual(new Set([10]));
  });

  test('if every value forms a pair, the drawn tile pairs with the column that has the fewest tiles', () => {
    const all = { pile: [18, 17], rest: 2 };
    // The 18 would match the 10, whose column has two tiles, and the 17 matches the 11, which is
    // alone in its column. The setting asks to avoid a pair, but no value left can do that.
    expect(new Set(drawValues({ strategy: { a: [1, 5, -200] } }, all, '. 10 (0) | . . 11'))).toEqual(new Set([17]));
  });

  test('a pair gets less likely after several pairs in a row, and more likely after turns without one', () => {
    // Both draws use the same plan and pile, so the different results come from the run counts
    // alone.
    const plan: Plan = { variable_1: { a: [[1, 30], 50, 2, 50, 2] } };
    expect(new Set(drawValues(plan, { run: { cleared: 0, turnsWithoutPair: 5 } }))).toEqual(new Set([18]));
    expect(drawValues(plan, { run: { cleared: 4, turnsWithoutPair: 1 } })).not.toContain(18);
  });

  test('a pair gets less likely with every tile drawn, until the player has been stuck as many times as the level requires', () => {
    const plan: Plan = { variable_2: { a: [3, 1, 31] } };
    // Nineteen tiles are already drawn, so this is the twentieth draw.
    const late = { rest: pile.length + 19 };

    expect(drawValues(plan, late)).not.toContain(18);
    expect(new Set(drawValues(plan, { ...late, deadEnds: { count: 3, at: 5 } })).size).toBeGreaterThan(2);

    // The first tile drawn in a game resets how many times the player got stuck.
    const game = board('10 (0)', 0, [], { plan, pile: [...pile], rest: pile.length, deadEnds: { count: 3, at: 5 } });
    drawPlannedValue(game);
    // The rest equals the pile before the draw, which marks it as the first one. Afterwards the
    // pile is one shorter, so countDraws gives 1.
    expect([game.deadEnds, countDraws(game)]).toEqual([{ count: 0, at: 0 }, 1]);
  });
});

test('the first row of a new game always contains a pair', () => {
  // Seeded once, outside the loop, so that the 200 deals differ but are the same in every run.
  seed(5);
  for (let i = 0; i < 200; i++) {
    const game = deal(sizeOfMode(C10TTL_MODE.SIMPLENESS));
    openFirstRow(game);
    expect(hasPair(game)).toBe(true);
  }
});

test('after a chain has ended, spare delays replace the used ones and still count as available', async () => {
  const time = setClock(new VirtualClock());
  const combo = new Combo();

  combo.addPair();
  for (let count = 0; count < 5; count++) combo.addDelay();
  expect(combo.availableDelays).toBe(5);
  await time.pass(60_000);
  // No delay was added or used in between, so the passing of time alone brings the count from 5 to
  // 2.
  expect(combo.availableDelays).toBe(2);

  // The server only reads the delays after a reconnect. Until then, it only adds pairs.
  combo.addPairAt(0);
  // The delays aren't read between the two pairs, so the end of the chain has to be taken into
  // account without such a read.
  await time.pass(60_000);
  combo.addPairAt(0);
  expect(combo.availableDelays).toBe(0);
});
