/*
 * Fills `tianjinData` with the state at the end of a hand and compares the words that the
 * settlement shows for the seats. No client or table is needed.
 */
import { expect, test } from 'vitest';
import { storeResultTexts } from '../../table/client/end.ts';
import { allWords } from '../../table/protocol/resultWords.ts';
import { tianjinData } from './table.ts';

// Raises only count between the banker, here at seat 0, and another player.
test.each([
  { winner: 0, expected: ['平胡 1倍 坐庄', '拉2', '拉1', ''] },
  { winner: 1, expected: ['坐庄', '平胡 1倍 拉2', '', ''] },
  { winner: 3, expected: ['坐庄', '', '', '平胡 1倍'] },
])('the settlement names the raises that have multiplied a payment to seat $winner', ({ winner, expected }) => {
  const data = new tianjinData();
  // If seat 3 wins, only the banker's raise counts. Seats 1 and 2 have raised, but didn't pay the
  // banker, and seat 3 itself has raised by 0.
  Object.assign(data, { raises: [1, 2, 1, 0], currZhuangSite: 0, huSites: [winner] });
  storeResultTexts(data, [{ pSite: winner, strContent: '平胡 :1倍' }]);

  expect(expected.map((_, seat) => allWords(data.resultWords(seat)).join(' '))).toEqual(expected);
});

test('the settlement names the kongs for which a player was paid, even if nobody has won', () => {
  const data = new tianjinData();
  // The position gives the meaning: the second number stands for two kongs, the third for 铲.
  const fenArr = [0, 2, 1].map((count, flag) => ({ flag, count }));
  data.currSuanfen302 = {
    zhuangSite: 0,
    playerNum: 1,
    scoreArr: [{ pSite: 1, fennumber: 3, fenArr, strContent: '' }],
    showtime: 0,
  };
  expect(allWords(data.resultWords(1))).toEqual(['杠2次', '铲']);
});
