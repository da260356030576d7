import { expect, test } from 'vitest';
import { COPIED_FLAG, emptyBoard, wonTilesOf } from '../../table/board/Board.ts';
import { crazyChanges } from './crazyHours.ts';
import { battle } from './messages.ts';

test.each([
  ['the second player', [false, true]],
  ['both', [true, true]],
  ['nobody', [false, false]],
])(
  'the first of two players who win on the same tile gets it, even if the server marks %s as copying it',
  (_, marks) => {
    const board = emptyBoard(3);
    board.seats[0]!.discards = [12, 13].map((value) => ({ value, flag: 0 }));
    const wins = marks.map((isCopy, at) => ({ site: at + 1, from: 0, value: 12, isCopy }));
    crazyChanges[battle.CRAZY_WINS]!(board, { wins });
    expect(board.seats[0]!.discards.map(({ value }) => value)).toEqual([13]);
    expect(board.seats.flatMap(wonTilesOf)).toEqual([
      { value: 12, flag: 0 },
      { value: 12, flag: COPIED_FLAG },
    ]);
  },
);
