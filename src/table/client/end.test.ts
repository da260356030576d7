import { expect, test } from 'vitest';
import { storeWinnerTexts } from './end.ts';
import { mjDataBase } from './mjDataBase.ts';

test('only players whose hand has a named pattern count as winners, whatever else the text about a seat says', () => {
  const data = new mjDataBase();
  const texts = [':点炮', '杠开 龙 :4倍', '', '捉五 '];
  storeWinnerTexts(
    data,
    texts.map((strContent, pSite) => ({ pSite, strContent })),
  );
  expect(data.huSites).toEqual([1, 3]);
});
