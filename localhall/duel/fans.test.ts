import { expect, test } from 'vitest';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { ruleExamples } from '../../testing/ruleExamples.ts';
import { fansOf } from './fans.ts';
import { ruleTexts } from './ruleTexts.ts';

test('the example hands in the rules of two-player mahjong have the patterns that they show', () => {
  const examples = ruleExamples(ruleTexts.rule_4040!);
  const found = examples.map(({ hand, melds }) => {
    const pungs = melds.map((values) => ({ code: Opt_Enum_MJ.OPT_PENG, values }));
    const [first] = fansOf({ hand, melds: pungs, hasDeclared: false, flowers: 0, treasures: 0 });
    return `${first!.name} ${first!.times}番`;
  });

  expect(found).toEqual(examples.map(({ title }) => title));
});
