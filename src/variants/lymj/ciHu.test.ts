/*
 * Checks `winWithKong` for a win with a pung and for one with a kong. Both rows must end with 11
 * tiles including the drawn one, although the wild tile comes from the hand only after the pung.
 */
import { expect, test } from 'vitest';
import { emptyBoard, handOf } from '../../table/board/Board.ts';
import { tiles, tileValues } from '../../table/board/notation.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { winWithKong } from './ciHu.ts';

const [claimed, wild] = tileValues('3万 5条') as [number, number];
const { OPT_PENG, OPT_MGANG } = Opt_Enum_MJ;

// Both hands start with 13 tiles. The pung uses two of them, and the wild tile only moves from the
// hand to the drawn tile: 13 - 2 = 11. The kong uses three, and the wild tile is new: 13 - 3 + 1 =
// 11.
test.each([
  ['a pung leaves the right number of tiles in the hand', OPT_PENG, '33万 5条 123789筒 2255条', 11],
  ['a kong leaves the right number of tiles in the hand', OPT_MGANG, '333万 123789筒 2255条', 11],
])('when a player wins at once with a meld and a wild tile, %s', (_what, optId, hand, handSize) => {
  const board = emptyBoard();
  const [winner, other] = board.seats;

  winner!.hand = tiles(hand);
  other!.discards = tiles('3万');
  board.latest = { seat: 1, tiles: [...other!.discards] };

  const count = optId === OPT_PENG ? 3 : 4;
  // The first tile is the one claimed from seat 1, and the others are the winner's own.
  const PaiArr = Array.from({ length: count }, (_, at) => ({ paiVal: claimed, paiflg: 0, paiOwner: at ? 0 : 1 }));
  const paiArr = [{ paiVal: wild, paiflg: 75, paiOwner: 0 }];

  const message = { pSite: 0, paiNum: 1, paiArr, flgReconn: 0, optId, PaiNum: count, PaiArr };
  winWithKong(board, message);
  expect(handOf(winner!)).toHaveLength(handSize);
  expect(winner!.drawn).toMatchObject([{ value: wild, facing: 'up' }]);
  expect(other!.discards).toEqual([]);

  // After a reconnect, the server repeats the message, and the table already shows the move.
  const boardAfterWin = structuredClone(board);
  // `winWithKong` changes the board in place, so the comparison needs the copy made before this
  // call.
  winWithKong(board, { ...message, flgReconn: 1 });
  expect(board).toEqual(boardAfterWin);
});
