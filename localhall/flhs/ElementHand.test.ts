import { expect, test } from 'vitest';
import { tiles } from '../../src/table/board/notation.ts';
import { FIRE, FOREST, MOUNTAIN, WIND } from '../../src/variants/flhs/cards.ts';
import { ElementHand } from './ElementHand.ts';

test('a player who has won only summons cards that change payments, because the others are no longer used', () => {
  const hand = new ElementHand(0, { tiles: [] }, { chow: false, winOnDiscard: true, undrawnTiles: 0 }, () => {});
  hand.board.seats[0]!.rows.won = tiles('5条');
  for (let summon = 0; summon < 6; summon++) hand.summon(0);

  const [cards] = hand.cards;
  expect([cards![WIND], cards![FOREST], cards![FIRE], cards![MOUNTAIN]]).toEqual([0, 0, 3, 3]);
  expect([hand.hasRoomForCard(0), hand.hasRoomForCard(1)]).toEqual([false, true]);
});
