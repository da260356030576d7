/*
 * Plays a single discard in an arranged `CiHand`, from the offer of the kong win to its
 * multiplier.
 */
import { expect, test } from 'vitest';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { KONG_WIN_CODE } from '../../src/variants/lymj/ciHu.ts';
import { ruleExamples } from '../../testing/ruleExamples.ts';
import { plainGame } from '../mahjong/MahjongGame.ts';
import { defaultChoice } from '../mahjong/Questions.ts';
import { CiHand } from './CiHand.ts';
import { ruleTexts } from './ruleTexts.ts';

test('a player who can win with a kong also wins if they don’t answer in time, as much as the rules say', () => {
  const wild = tileValues('8条');
  // The wall must contain the wild 8条, because `addKongWins` offers nothing without one and
  // `winByKong` takes it from there.
  const hand = new CiHand(0, { tiles: [...tileValues('123筒'), ...wild] }, plainGame, () => {});
  hand.board.wild = wild;
  const [first, second, ...others] = hand.board.seats;
  // Without the 5筒, three runs and a single 9条 remain. The wild tile completes the pair, so the
  // kong leaves the hand ready.
  second!.hand = tiles('555筒 123456789万 9条');
  for (const seat of [first!, ...others]) seat.hand = tiles('147条 268筒 369万 东南西北');
  first!.drawn = tiles('5筒');

  hand.begin();
  hand.answer(0, Opt_Enum_MJ.OPT_CHU_PAI, tileValues('5筒'));
  expect(defaultChoice(hand, 1).code).toBe(KONG_WIN_CODE);

  hand.answer(1, KONG_WIN_CODE, tileValues('5555筒'));
  // The expected multiplier comes from the rule text, so the two can't drift apart unnoticed.
  const [ruleExample] = ruleExamples(ruleTexts.rule_4137!);
  expect(hand.outcome!.times).toBe(ruleExample!.times);
});
