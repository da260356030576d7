import { expect, test } from 'vitest';
import { COPIED_FLAG, emptyBoard, wonTilesOf } from '../../table/board/Board.ts';
import { crazyChanges } from './crazyHours.ts';
import { battle } from './messages.ts';

test.each([
  ['if the server marks the second of two winners as copying the tile, the first one gets it', [false, true]],
  ['if the server marks both winners as copying the tile, the first one still gets it', [true, true]],
  ['if the server marks neither winner as copying the tile, only the first one gets it', [false, false]],
])('%s', (_, marks) => {
  const board = emptyBoard(3);
  board.seats[0]!.discards = [12, 13].map((value) => ({ value, flag: 0 }));
  const wins = marks.map((isCopy, at) => ({ site: at + 1, from: 0, value: 12, isCopy }));
  crazyChanges[battle.CRAZY_WINS]!(board, { wins });
  expect(board.seats[0]!.discards.map(({ value }) => value)).toEqual([13]);
  expect(board.seats.flatMap(wonTilesOf)).toEqual([
    { value: 12, flag: 0 },
    { value: 12, flag: COPIED_FLAG },
  ]);
});
