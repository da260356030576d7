/*
 * Runs one fixed hand through both functions that choose a move for a player, and expects the same
 * discard from each.
 */
import { expect, test } from 'vitest';
import { tiles } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { chooseForAbsent } from '../mahjong/ComputerPlayer.ts';
import { defaultChoice } from '../mahjong/Questions.ts';
import { FlowerHand } from './FlowerHand.ts';
import { ZHONG } from './RedHand.ts';

test.each([
  ['auto-play', chooseForAbsent],
  ['a player who doesn’t answer in time', defaultChoice],
])('%s discards one of two red dragons, because a hand with both can’t win', (_, chooseMove) => {
  const rules = { chow: false, winOnDiscard: true, undrawnTiles: 8, wild: [ZHONG], birdCount: 1 };
  const hand = new FlowerHand(0, { tiles: [] }, rules, () => {});
  // As wild tiles, the two dragons would complete 12条 and pair the 9筒, so it's the limit of one
  // dragon that rules out a win.
  Object.assign(hand.board.seats[0]!, { hand: tiles('123456789万 12条 9筒 中'), drawn: tiles('中') });
  hand.begin();
  expect(chooseMove(hand, 0)).toEqual({ code: Opt_Enum_MJ.OPT_CHU_PAI, tiles: [ZHONG] });
});
