/*
 * Runs won hands in text notation through `kindsOf` and then `patternsOf`, and compares the names
 * in order, so the rows also pin down that top patterns come before 自摸.
 */
import { expect, test } from 'vitest';
import { tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { kindsOf } from '../../src/table/rules/kinds.ts';
import { hasTopPattern, patternsOf } from './kinds.ts';

const { OPT_CHI, OPT_PENG, OPT_AGANG } = Opt_Enum_MJ;
const set = (text: string) => {
  const values = tileValues(text);
  // Four equal tiles become a concealed kong, the one set that rules out 全求人: 9999万 turns that
  // hand into 平胡, while 999万 doesn't.
  const code = values.length === 4 ? OPT_AGANG : values[0] === values[1] ? OPT_PENG : OPT_CHI;
  return { code, values };
};

test.each([
  // The 9条 is wild.
  ['222555777万 中 9条', ['111万'], true, ['碰碰胡', '自摸'], true],
  ['123456万 22255条 9条 88万', [], true, ['平胡', '自摸'], false],
  ['123789万 55万', ['456万', '111万'], true, ['清一色', '自摸'], true],
  ['22255万', ['888条', '555筒', '222筒'], false, ['将一色', '碰碰胡'], true],
  ['东东东 白 9条', ['西西西', '北北北', '发发发'], false, ['风一色', '碰碰胡'], true],
  ['55条', ['123万', '777筒', '456条', '999万'], false, ['全求人'], true],
  ['55条', ['123万', '777筒', '456条', '999万'], undefined, ['全求人'], true],
  ['55条', ['123万', '777筒', '456条', '9999万'], false, ['平胡'], false],
  ['55条', ['123万', '777筒', '456条', '999万'], true, ['平胡', '自摸'], false],
  ['123万 东东', ['777万', '456万', '999万'], false, ['平胡'], false],
  ['1111万 22条 33条 55筒 77筒 东东', [], false, ['七对'], false],
])(
  'the hand %s with the melds %j has the right patterns and worth (self-drawn: %j)',
  (text, melds, selfDrawn, names, isGreat) => {
    // The 9条 is wild in every row and isn't counted as a plain tile. In 东东东 白 9条, two values are
    // left for the two groups that three melds leave open, so 碰碰胡 applies.
    const won = { hand: tileValues(text), melds: melds.map(set), wild: tileValues('9条'), selfDrawn };
    const kinds = patternsOf(kindsOf(won), won);
    expect([kinds.map(({ name }) => name), hasTopPattern(kinds)]).toEqual([names, isGreat]);
  },
);
