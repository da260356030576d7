/*
 * Checks when a bot passes up a win that an absent player takes.
 */
import { expect, test } from 'vitest';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { BindingHand } from './BindingHand.ts';
import { chooseForAbsent, chooseMove } from './ComputerPlayer.ts';
import { plainGame } from './MahjongGame.ts';

const { OPT_CHU_PAI, OPT_HU } = Opt_Enum_MJ;

// In the first row, discarding one 白 leaves four sets and a lone wild tile, which pairs with
// anything. In the second, only 2条 would still win, fewer than `MIN_WAITS`. In the third, one tile
// can't go round four seats.
test.each([
  ['discards a wild tile if every tile would then win', '123456789万 123条 白', '东南西北', OPT_CHU_PAI],
  ['wins if few tiles would win after that', '123456789万 13条 55筒', '东南西北', OPT_HU],
  ['wins if the wall is almost empty', '123456789万 123条 白', '东', OPT_HU],
])('a bot that draws a winning wild tile %s, and a player who is away always wins', (_, held, wall, code) => {
  const rules = { ...plainGame, winOnDiscard: false, wild: tileValues('白'), wildDiscardBinds: true };
  const hand = new BindingHand(0, { tiles: tileValues(wall) }, rules, () => {});
  Object.assign(hand.board.seats[0]!, { hand: tiles(held), drawn: tiles('白') });
  hand.begin();
  expect([chooseMove(hand, 0).code, chooseForAbsent(hand, 0).code]).toEqual([code, OPT_HU]);
});
