import { expect, test } from 'vitest';
import { areFriends, emptyCardBoard } from '../board/CardBoard.ts';
import { guandanMsg } from '../messages/guandanMsg.ts';
import { guandanSteps } from './table.ts';

test.each([112, 503] as const)('who deals plays with his partner: %i', (id) => {
  const board = emptyCardBoard(4, 0);
  const told = guandanMsg.encode(id, { pSite: 1, zhuangSite: 1, deskState: 30, curruser: -1 });
  guandanSteps[id]!.change!(board, guandanMsg.DecodeMsg(id, told));
  expect([1, 2, 3].map((seat) => areFriends(board, 0, seat))).toEqual([false, true, false]);
});
