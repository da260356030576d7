import { expect, test } from 'vitest';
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
