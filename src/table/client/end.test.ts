/*
 * Checks how the texts of a hand's result become a list of winning seats and the words shown for
 * each seat. Each test fills a fresh `mjDataBase` through `storeWinnerTexts` or `storeWinNames`,
 * then reads `huSites` or `resultWords`.
 */
import { expect, test } from 'vitest';
import type { Hand } from '../../../localhall/mahjong/Hand.ts';
import { resultTextsMessage } from '../../../localhall/mahjong/resultMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { allWords } from '../protocol/resultWords.ts';
import { storeWinNames, storeWinnerTexts } from './end.ts';
import type { mjClientBase } from './mjClientBase.ts';
import { mjDataBase } from './mjDataBase.ts';

test('a player counts as a winner only if their result text names a pattern before the colon', () => {
  const data = new mjDataBase();
  // The index is the seat: 0 has nothing before its colon and 2 is empty, while 3 counts even
  // without a colon.
  const texts = [':点炮', '杠开 龙 :4倍', '', '捉五 '];

  storeWinnerTexts(
    data,
    texts.map((strContent, pSite) => ({ pSite, strContent })),
  );
  expect(data.huSites).toEqual([1, 3]);
});

test('the player’s text says that a hand was drawn, even if it also contains details', () => {
  const data = new mjDataBase();
  // Makes seat 0 the player's own, so only its words are expected to include 黄庄.
  setSession({ mySite: 0 });
  const texts = ['::胡+3', '::胡-3'].map((strContent, pSite) => ({ pSite, strContent }));

  storeWinnerTexts(data, texts);
  expect([0, 1].map((seat) => allWords(data.resultWords(seat)))).toEqual([['黄庄', '胡+3'], ['胡-3']]);
});

test('the result names the player who discarded the winning tile, but doesn’t count them as a winner', () => {
  const data = new mjDataBase();
  const hand = { banker: 0, outcome: { winner: 1, from: 2 }, board: { seats: Array(4).fill({}) } } as unknown as Hand;
  const [, message] = resultTextsMessage(hand, new Map([[1, { names: ['平胡'], times: 1 }]]));

  // `storeWinNames` takes nothing but `data` from the client, so this partial object is enough.
  storeWinNames({ data } as mjClientBase, message as Parameters<typeof storeWinNames>[1]);
  expect([data.huSites, allWords(data.resultWords(2))]).toEqual([[1], ['点炮']]);
});
