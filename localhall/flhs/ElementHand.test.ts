/*
 * Tests the rules for element cards and win names directly on a hand, without a desk. Tiles, walls
 * and cards are set by hand, and the callback for reports does nothing, so the tests read the
 * results from the hand's own state.
 */
import { expect, test } from 'vitest';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { FIRE, FOREST, MOUNTAIN, WIND } from '../../src/variants/flhs/cards.ts';
import { ElementHand } from './ElementHand.ts';

test('a player who has won only summons cards that change payments, because the others are no longer used', () => {
  const hand = new ElementHand(0, { tiles: [] }, { chow: false, winOnDiscard: true, undrawnTiles: 0 }, () => {});
  hand.board.seats[0]!.rows.won = tiles('5条');
  // Each kind can be summoned until 3 are held, so six summons fill both kinds whatever the random
  // order. `summon` itself doesn't check the limit per hand.
  for (let summon = 0; summon < 6; summon++) hand.summon(0);

  const [cards] = hand.cards;
  expect([cards![WIND], cards![FOREST], cards![FIRE], cards![MOUNTAIN]]).toEqual([0, 0, 3, 3]);
  expect([hand.hasRoomForCard(0), hand.hasRoomForCard(1)]).toEqual([false, true]);
});

test('a wind card never brings a tile of the suit that the player has given up if there is another one', () => {
  // The next tile of the wall is the last one. The 3万 would complete a run that the player can't use.
  const wall = { tiles: tileValues('9条 3万') };
  const hand = new ElementHand(3, wall, { chow: false, winOnDiscard: true, undrawnTiles: 0 }, () => {});
  const [own, , , banker] = hand.board.seats;
  const CHARACTERS = 2;
  Object.assign(own!, { hand: tiles('147条 258筒 12万 369筒 11条'), givenUpSuit: CHARACTERS });
  banker!.hand = tiles('9万');
  // This is the player's first counted draw, so no new element card interferes. The wind card
  // searches both tiles, rates 3万 as infinitely far from winning, and moves 9条 to the top.
  hand.cards[0]![WIND] = 1;
  hand.begin();
  hand.answer(3, Opt_Enum_MJ.OPT_CHU_PAI, tileValues('9万'));
  expect([own!.drawn.map(({ value }) => value), hand.cards[0]![WIND]]).toEqual([tileValues('9条'), 0]);
});

test('a win has the names in the settlement under which the client announces it', () => {
  const hand = new ElementHand(3, { tiles: [] }, { chow: false, winOnDiscard: true, undrawnTiles: 0 }, () => {});
  const [winner, , , banker] = hand.board.seats;
  // The discarded 9筒 completes the pair beside four triplets of the same suit.
  winner!.hand = tiles('222444666888筒 9筒');
  banker!.hand = tiles('9筒');
  hand.begin();
  hand.answer(3, Opt_Enum_MJ.OPT_CHU_PAI, tileValues('9筒'));
  hand.answer(0, Opt_Enum_MJ.OPT_HU, tileValues('9筒'));
  expect(hand.bestWins.get(0)!.names).toContain('清碰碰胡');
});
