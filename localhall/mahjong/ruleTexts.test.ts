/*
 * Compares the example hands in the rules with the code that scores hands. The first test lets a
 * game's own hand class value each example and expects the multiplier that the rules state, and
 * the second checks that each example is a complete hand that the game's tiles allow.
 */
import { expect, test } from 'vitest';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { countsOf } from '../../src/table/rules/blocks.ts';
import { ruleExamples } from '../../testing/ruleExamples.ts';
import { RedHand } from '../hzmj/RedHand.ts';
import { ruleFiles } from '../tables/ruleFiles.ts';
import { BloodHand } from './BloodHand.ts';
import { Hand } from './Hand.ts';
import { plainGame } from './MahjongGame.ts';

test.each([
  ['rule_1066', Hand, {}],
  ['rule_4041', BloodHand, {}],
  ['rule_4064', BloodHand, {}],
  ['rule_4113', BloodHand, {}],
  ['rule_4127', RedHand, { wild: [5] }],
  ['rule_4128', Hand, { countsDragon: true }],
  ['rule_4132', Hand, { countsDragon: true }],
  ['rule_4135', Hand, {}],
])('the example hands in %s are worth as much as the rules say', (name, HandClass, rules) => {
  const referee = new HandClass(0, { tiles: [10] }, { ...plainGame, ...rules }, () => {});
  // The example 十八罗汉 is listed at 64倍, above the limit of thirty-two in `bloodCap`, so the
  // examples have to be valued without that limit.
  if (referee instanceof BloodHand) referee.roomOptions = { ...referee.roomOptions, maxDoublings: 0 };

  for (const { title, times, hand, melds } of ruleExamples(ruleFiles[name]!)) {
    referee.board.seats[0]!.melds = melds.map((values) => ({
      code: values.length === 4 ? Opt_Enum_MJ.OPT_MGANG : Opt_Enum_MJ.OPT_PENG,
      tiles: values.map((value) => ({ value, flag: 0 })),
    }));
    expect(referee.worthOf(0, hand).times, title).toBe(times);
  }
});

test('every example hand in the rules of a game can exist', () => {
  for (const [name, file] of Object.entries(ruleFiles)) {
    // The battle rooms have eight tiles of each kind.
    const copies = name === 'rule_4148' ? 8 : 4;
    for (const { title, hand, melds } of ruleExamples(file)) {
      const values = [...hand, ...melds.flat()];
      const isPossible = values.every(Boolean) && Math.max(...countsOf(values)) <= copies;
      // A kong counts as three tiles here, since its fourth is extra. For 十八罗汉, that makes 2 + 3 ×
      // 4 = 14, although the hand has eighteen tiles.
      expect([hand.length + 3 * melds.length, isPossible], `${name}: ${title}`).toEqual([14, true]);
    }
  }
});
