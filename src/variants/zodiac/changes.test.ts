import { expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { emptyBoard, type SeatTiles } from '../../table/board/Board.ts';
import { zodiacChanges } from './changes.ts';
import { starSteps } from './starSteps.ts';
import { zodiacData } from './zodiacData.ts';

test('a stage that is won at once brings its player the tile', () => {
  const board = emptyBoard(4);
  const winner = board.seats[2]!;
  winner.hand = Array.from({ length: 14 }, () => ({ value: 0, flag: 0 }));
  const tile = (paiVal: number) => ({ paiVal, paiflg: 0, paiOwner: 2 });
  // The number of the stage comes first.
  zodiacChanges[258]!(board, { pJsskSite: 2, paiJsskArr: [], pSite: 2, paiArr: [tile(3), tile(11)] });
  expect([winner.rows.won!.map(({ value }) => value), winner.hand.length]).toEqual([[11], 13]);
});

test('of three tiles that are turned over another wins two', () => {
  const board = emptyBoard(4);
  const [winner, from] = board.seats as [SeatTiles, SeatTiles];
  from.drawn = Array.from({ length: 3 }, () => ({ value: 0, flag: 0 }));
  const tile = (paiVal: number) => ({ paiVal, paiflg: 0, paiOwner: 1, hunpainum: 0, siteArr: [] });
  // A fourth comes first, which is none of them.
  zodiacChanges[254]!(board, { pJsskSite: 1, paiJsskArr: [3, 11, 12, 13].map(tile) });
  expect(from.discards.map(({ value }) => value)).toEqual([11, 12, 13]);
  // The last one says that nobody has won before.
  zodiacChanges[206]!(board, { pSite: 0, paiArr: [11, 13, 1].map(tile) });
  const won = [11, 13].map((value) => ({ value, flag: 0 }));
  expect([winner.rows.won, from.discards]).toEqual([won, [{ value: 12, flag: 0 }]]);
});

test('what tells of no star leaves those that are known', async () => {
  const data = new zodiacData();
  data.stars[1] = { stars: [56], maps: [] };
  const message = { site: 1, type: 0, XingNum: 0, xzpArr: [], changeTuArr: [], all_xingtu: [] };
  await starSteps[320]!.play!({ data } as never, message);
  expect(data.stars[1]).toEqual({ stars: [56], maps: [] });
});

test('what treasures multiply is told short where it is large', () => {
  const data = new zodiacData();
  data.treasures = [8, 24576];
  expect([0, 1].map((seat) => data.seatMarks(seat).badges![0]!.words)).toEqual(['×8', '×2.45万']);
});

test('above a win on several tiles stands that it is the first only where it is told behind them', () => {
  const data = new zodiacData();
  data.worth = { beishu: 16384 };
  D.roomRule = {};
  const noteOf = (...values: number[]) =>
    data.noteOf({ operCode: 257, flgAuto: 0, paiNum: 0, paiArr: values.map((paiVal) => ({ paiVal, paiflg: 0 })) });
  expect([noteOf(11, 13, 0), noteOf(11, 13, 1)]).toEqual(['1.6万倍', '首胡 1.6万倍']);
});
