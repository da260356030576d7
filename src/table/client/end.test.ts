import { expect, test } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { storeWinnerTexts } from './end.ts';
import { mjDataBase } from './mjDataBase.ts';

test('a player counts as a winner only if their result text names a pattern before the colon', () => {
  const data = new mjDataBase();
  const texts = [':点炮', '杠开 龙 :4倍', '', '捉五 '];

  storeWinnerTexts(
    data,
    texts.map((strContent, pSite) => ({ pSite, strContent })),
  );
  expect(data.huSites).toEqual([1, 3]);
});

test('the player’s text says that a hand was drawn, even if it also contains details', () => {
  const data = new mjDataBase();
  globalData.mySite = 0;
  const texts = ['::胡+3', '::胡-3'].map((strContent, pSite) => ({ pSite, strContent }));

  storeWinnerTexts(data, texts);
  expect([0, 1].map((seat) => data.resultWords(seat))).toEqual(['黄庄::胡+3', '::胡-3']);
});
