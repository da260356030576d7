/*
 * Tests the patterns found in winning hands and their order. The first test takes its hands and
 * expected results from the rule text itself, so text and scoring can't drift apart. The others
 * use concealed, self-drawn hands.
 */
import { expect, test } from 'vitest';
import { tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { ruleExamples } from '../../testing/ruleExamples.ts';
import { fansOf } from './fans.ts';
import { ruleTexts } from './ruleTexts.ts';

test('the example hands in the rules of two-player mahjong have the patterns that they show', () => {
  const examples = ruleExamples(ruleTexts.rule_4040!);
  const found = examples.map(({ hand, melds }) => {
    // The code marks each meld as claimed, so none counts as a concealed kong. Kongs are still
    // recognised by their four tiles.
    const pungs = melds.map((values) => ({ code: Opt_Enum_MJ.OPT_PENG, values }));
    const [first] = fansOf({ hand, melds: pungs, hasDeclared: false, flowers: 0, treasures: 0 });
    return `${first!.name} ${first!.times}番`;
  });

  expect(found).toEqual(examples.map(({ title }) => title));
});

/** Returns the names of the patterns in a hand that was won with a drawn tile. */
function patternsOf(tiles: string, details: { flowers?: number; afterKong?: boolean } = {}): string[] {
  const won = { hand: tileValues(tiles), melds: [], selfDrawn: true, hasDeclared: false, flowers: 0, treasures: 0 };
  return fansOf({ ...won, ...details }).map(({ name }) => name);
}

test('a hand with four concealed triplets is only 四暗刻 if it has no run', () => {
  expect(patternsOf('11133344455577万')).toContain('四暗刻');
  // 1, 3, 4 and 5 each occur at least three times, which gives four concealed triplets by count.
  // The single 2万 needs a run, though, so 清一色 counts instead.
  expect(patternsOf('11112333444555万')).toEqual(['清一色', '自摸']);
});

test('the eight flowers and a win after a kong are listed before 混一色, because the first pattern is announced', () => {
  expect(patternsOf('123456789万 东东 中中中', { flowers: 8 })).toEqual(['八仙过海', '混一色', '自摸']);
  expect(patternsOf('123456789万 东东 中中中', { afterKong: true })).toEqual(['杠上开花', '混一色', '自摸']);
});
