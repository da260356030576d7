/*
 * Plays a hand record through its step and checks that the winner and their patterns are stored,
 * wherever the server names the patterns.
 */
import { expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { mjDataBase, withPerHandFields } from '../client/mjDataBase.ts';
import { optional } from '../protocol/common.ts';
import { allWords } from '../protocol/resultWords.ts';
import { handRecordFields, recordSteps } from './handRecord.ts';

test.each([
  ['in both lists', ['', '平胡:1倍'], ['', '平胡:1倍']],
  ['only in the list of hands', ['', ''], ['', '平胡:1倍']],
])('the settlement shows who has won if the server names the patterns %s', (_, scoreTexts, handTexts) => {
  setSession({ mySite: 0 });
  const data = new (withPerHandFields(handRecordFields, mjDataBase))();
  const { id, message } = optional.create(optional.HAND_RECORD, {
    scoreArr: scoreTexts.map((strContent, pSite) => ({ pSite, strContent })),
    playArr: handTexts.map((huName, site) => ({ site, huName })),
  });

  // In the second case `scoreArr` has only empty texts, so the step has to take the names from
  // `playArr`.
  recordSteps[id]!.play!({ data } as never, message);
  // Seat 0 has no text and gets no words.
  expect([0, 1].map((seat) => allWords(data.resultWords(seat)))).toEqual([[], ['平胡', '1倍']]);
  expect(data.huSites).toEqual([1]);
});
