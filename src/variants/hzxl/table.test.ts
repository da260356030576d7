/*
 * Checks the words that sum up a player's hand in the game where winners play on. Payments reach
 * the data either directly as lines or through `analysis_Details`, and `resultWords` turns them
 * into text for seat 0.
 */
import { expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { paymentLines } from '../../table/flow/flow.ts';
import type { flowData } from '../../table/flow/flowData.ts';
import { flowSteps } from '../../table/flow/flowSteps.ts';
import { messages as flowMessages } from '../../table/flow/messages.ts';
import { allWords } from '../../table/protocol/resultWords.ts';
import table from './table.ts';

test('kongs whose costs and gains cancel out are listed with "+0", not just "0"', () => {
  const data = table.makeData() as flowData;
  const payments: [number[], string][] = [
    [[1000, -1000], '刮风;2;0,'],
    [[-1000, 1000], ',刮风;2;0'],
    [[1500, -1500], '自摸;1;1,'],
  ];

  // Keeps the lines of seat 0 and puts the latest payment first. The two kongs give 1000 - 1000 =
  // 0 but still count as two, hence `杠x2+0`.
  data.Score_details = [payments.flatMap(([scores, text]) => paymentLines(scores, text)[0]!).reverse()];
  expect(allWords(data.resultWords(0))).toEqual(['杠x2+0', '胡+1500']);
});

test.each([
  ['a hand without any win or payment is shown as a draw', '', [], '黄庄'],
  [
    'a hand in which nobody has won is shown as a draw, followed by the payments for kongs',
    '',
    [300, -300],
    '黄庄 杠+300',
  ],
  ['the patterns of the last win are shown before the sums', '清一色 自摸:8倍', [300, -300], '清一色 自摸 杠+300'],
])('%s', (_, txt, kongScores, expected) => {
  const data = table.makeData() as flowData;
  setSession({ mySite: 0 });
  const player_n = [txt, '', '', ''].map((text) => ({ txt: text, lpaiVal1_add: 0, lpaiflg1_add: 0 }));
  // The step gets a client that has nothing but `data`, which is all this test provides for it.
  flowSteps[flowMessages.WINNING_HANDS]!.play!({ data } as never, { player_n });
  // Skipped for an empty list, so that the first case has no payment at all, not even one of zero.
  if (kongScores.length) data.analysis_Details(kongScores, '刮风;2;0,');
  expect(allWords(data.resultWords(0)).join(' ')).toBe(expected);
});
