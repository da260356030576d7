/*
 * Feeds the texts of two winners and four payments into the data of a blood battle, and compares
 * the words for three seats.
 */
import { expect, test } from 'vitest';
import type { bloodData } from '../../table/blood/bloodData.ts';
import { storeWinnerTexts } from '../../table/client/end.ts';
import { allWords } from '../../table/protocol/resultWords.ts';
import table from './table.ts';

test('the settlement of a blood battle explains each player’s result, unless they have only been paid for their own win', () => {
  const data = table.makeData() as bloodData;
  storeWinnerTexts(data, [
    { pSite: 0, strContent: '平胡 根:2倍' },
    { pSite: 2, strContent: '清一色 自摸:8倍' },
  ]);
  data.analysis_Details([100, -100, 0, 0], '平胡,,,');
  // The same payment arrives twice and is combined: seat 1 loses 50 each time, shown as 被刮风x2-100,
  // and seat 2 gains 150 each time, shown as 刮风x2+300.
  data.analysis_Details([0, -50, 150, -50], ',,刮风,');
  data.analysis_Details([0, -50, 150, -50], ',,刮风,');
  data.analysis_Details([0, -400, 800, -400], ',,清一色,');

  expect([0, 1, 2].map((seat) => allWords(data.resultWords(seat)).join(' '))).toEqual([
    '平胡 根 2倍',
    '被平胡-100 被刮风x2-100 被清一色-400',
    '清一色 自摸 8倍 刮风x2+300 胡+800',
  ]);
});
