/*
 * These tests check how a board is built when the server's message leaves tile values out. A board
 * of 17 columns and 6 rows has 102 tiles, so a dealt first row leaves 85 undecided.
 */
import { expect, test } from 'vitest';
import { tilesOf } from '../rules/Game.ts';
import { bestPair } from '../rules/judge.ts';
import { openFirstRow, removePair } from '../rules/moves.ts';
import { COLUMNS, gameFromMessage, ROWS } from './boards.ts';

test.each([
  ['the endless game', true],
  ['a match for two', false],
])(
  'in %s, the server may deal only the first row; the other tiles get their values when they are turned up',
  (_, isEndless) => {
    // These records say `back: 1`, but a new board starts face down whatever they say.
    const firstRow = Array.from({ length: COLUMNS }, (_, pai_x) => ({ pai_x, pai_y: 0, paival: 5, back: 1, pere: 0 }));
    // All remaining values are 6, so the shuffled pile can't affect the result.
    const game = gameFromMessage(isEndless, { paiArr: firstRow, leftpai_Arr: new Array(120).fill(6), isNew: true });

    expect(tilesOf(game)).toHaveLength(COLUMNS * ROWS);
    expect(tilesOf(game).some(({ isUp }) => isUp)).toBe(false);
    openFirstRow(game);

    // Removing two fives uncovers the undecided tiles below them, which take sixes from the pile.
    const { turnedUpTiles } = removePair(game, bestPair(game)!);
    expect(turnedUpTiles.map(({ tile: { value } }) => value)).toEqual([6, 6]);
  },
);

test('if the server deals a new board without values, the first row gets them when it opens', () => {
  const game = gameFromMessage(true, { paiArr: [], leftpai_Arr: new Array(136).fill(6), isNew: true });

  const drawnTiles = openFirstRow(game);

  expect(drawnTiles.map(({ value }) => value)).toEqual(new Array(COLUMNS).fill(6));
});
