import { expect, test } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { ACT, acts } from './Market.ts';
import { changes, emptyMarketBoard } from './MarketBoard.ts';

const tile = (paiVal: number) => ({ paiVal, paiFlag: 0 });

test('a hand that is filled up with empty places has room for tiles', () => {
  globalData.mySite = 2;
  const board = emptyMarketBoard();
  changes[318](board, { pSite: 2, cardInfo: [11, 12, 0, 0].map(tile) } as never);
  expect(board.market.hand.map(({ value }) => value)).toEqual([11, 12]);
});

test.each([
  ['who was ready', [], false],
  ['who is out', [false, false, true], true],
])('a new round begins for %s, whether the server says so or not', (_, out, isReady) => {
  globalData.mySite = 2;
  const board = { ...emptyMarketBoard(), out };
  changes[316](board, { pSite: 2, readyState: 1 });
  changes[300](board, { round: 2, time: 60, maxRound: 6 });
  expect(board.market.isReady).toBe(isReady);
});

test.each([false, true])('what a merge brings is in the hand once, told before (%s) or not', (isFirst) => {
  globalData.mySite = 2;
  const board = emptyMarketBoard();
  const tell = (values: number[]) =>
    changes[315](board, {
      pSite: 2,
      cardInfo: values.map((value) => ({ ...tile(value), paiFlag: value === 11 ? 11 : 0 })),
    } as never);
  changes[318](board, { pSite: 2, cardInfo: [11, 11, 11, 11, 12, 13].map(tile) } as never);
  acts[ACT.merge]!(board.market, { act: ACT.merge, optPai: 11, optIdx: 0, optPai1: 0, optIdx1: 0 }, {} as never);
  board.merged = [...board.market.hand];
  // The 13 makes room for the gift.
  if (isFirst) tell([11, 12, 7]);
  const gift = { ...tile(7), type: 1, toIndex: 2, moveNum: 1, moveToBagTab: [{ ...tile(13), toIndex: 0 }] };
  changes[319](board, gift);
  const { hand, boxes } = board.market;
  expect([hand.map(({ value }) => value).sort(), boxes[0]!.value]).toEqual([[11, 12, 7], 13]);
});
