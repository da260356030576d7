import { expect, test } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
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
