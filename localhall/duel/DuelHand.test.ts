/*
 * Tests which kongs remain open to a player who has declared a ready hand. Each example is tried
 * twice on the same seat: first the tile comes from the opponent, then the player draws it.
 */
import { expect, test } from 'vitest';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { beginHand } from '../../testing/localDesk.ts';
import type { Choice } from '../mahjong/Hand.ts';

const { OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
const KONGS: readonly number[] = [OPT_MGANG, OPT_AGANG, OPT_BGANG];
const kongsIn = (choices: Choice[]) => choices.map(({ code }) => code).filter((code) => KONGS.includes(code));

// In the second example, 333万 can also be read as 33 and 345, which adds 5万 and 8万 to the waits 4万
// and 7万. A kong would lose those two, so none is offered.
test.each([
  ['three equal tiles that the waits do not depend on', '12345678万 中中中 东东', '', '中', [OPT_AGANG], [OPT_MGANG]],
  ['three equal tiles that the waits depend on', '3334567789万 东东东', '', '3万', [], []],
  ['a melded pung', '12345678万 东东', '中中中', '中', [OPT_BGANG], []],
])('after declaring a ready hand, a player can form a kong that keeps their waits: %s', (...example) => {
  const [, handText, pungText, tileText, ownKongs, claimedKongs] = example;
  const { hand } = beginHand({ gameId: 4040, players: [1, 2] }).game;
  const seat = hand.board.seats[0];
  const melds = pungText ? [{ code: OPT_PENG, tiles: tiles(pungText) }] : [];
  Object.assign(seat, { hand: tiles(handText), drawn: [], melds, declared: 0 });
  expect(kongsIn(hand.claimsOf(0, tileValues(tileText)[0], false))).toEqual(claimedKongs);

  seat.drawn = tiles(tileText);
  // `offerOwnMoves` works for the seat whose turn it is and stores the choices under that seat.
  hand.turn = 0;
  hand.offerOwnMoves();
  expect(kongsIn(hand.openChoices.get(0))).toEqual(ownKongs);
});
