/*
 * Checks that when two players win on one discard in the crazy hours, the tile moves to the first
 * and the second gets a copy, whatever the server marks.
 */
import { expect, test } from 'vitest';
import { COPIED_FLAG, emptyBoard, wonTilesOf } from '../../table/board/Board.ts';
import { crazyChanges } from './crazyHours.ts';
import { battle } from './messages.ts';

test.each([
  [
    'the first of two winners gets the discarded tile if the server marks only the second one’s tile as a copy',
    [false, true],
  ],
  [
    'the first of two winners gets the discarded tile even if the server marks both winners’ tiles as copies',
    [true, true],
  ],
  [
    'only the first of two winners gets the discarded tile if the server marks neither winner’s tile as a copy',
    [false, false],
  ],
])('%s', (_, marks) => {
  const board = emptyBoard(3);
  // The 12 lies under a later 13, so it must be found by value. Without marks, the second win
  // finds no 12 left and falls back to a copy.
  board.seats[0]!.discards = [12, 13].map((value) => ({ value, flag: 0 }));

  const wins = marks.map((isCopy, at) => ({ site: at + 1, from: 0, value: 12, isCopy }));
  crazyChanges[battle.CRAZY_WINS]!(board, { wins });
  expect(board.seats[0]!.discards.map(({ value }) => value)).toEqual([13]);
  expect(board.seats.flatMap(wonTilesOf)).toEqual([
    { value: 12, flag: 0 },
    { value: 12, flag: COPIED_FLAG },
  ]);
});
