/*
 * Checks which move a tap or a drop gives, by calling moveForTap and moveForDrop on three small
 * markets and comparing the result with a move, a text or null. The markets differ in one thing
 * each: a normal one, one without a free box, and one whose hand is full because of a kong. Points
 * are written in the screen coordinates of spotPosition, so changing the rows there can break the
 * cases here.
 */
import { expect, test } from 'vitest';
import { moveForDrop, moveForTap, type Spot, spotPosition } from './gestures.ts';
import { emptyMarket, MOVE_CODE } from './Market.ts';

/**
 * A value of 0 makes a free box, as in the first and last box of `market`.
 */
const tile = (value: number, flag = 0) => ({ value, flag });
const market = {
  ...emptyMarket(),
  crystals: 6,
  shop: [tile(5), tile(12)],
  boxes: [tile(0), tile(23), tile(0)],
  hand: [tile(11), tile(33)],
};
const full = { ...market, boxes: [tile(1), tile(2), tile(3)] };
/**
 * Eleven single tiles and a kong that counts as three fill 14 places, so there is no room in the
 * hand.
 */
const kong = { ...market, hand: Array.from({ length: 11 }, () => tile(1)), groups: [tile(40)] };
const spot = (row: Spot['row'], at: number): Spot => ({ row, at });

// The moves are computed while this table is built, before any test runs, so all cases share the
// same markets and the functions must not change them. An example of a drop: [70, 20] is about 14
// pixels from box 2 at [63, 8], within the limit of 60.
test.each<[string, unknown, unknown]>([
  [
    'tapping a tile in the shop buys it',
    moveForTap(spot('shop', 1), market),
    { act: MOVE_CODE.buy, optPai: 12, optIdx: 1, optIdx1: 0 },
  ],
  [
    'tapping a tile in the shop while all boxes are full shows the reason',
    moveForTap(spot('shop', 1), full),
    '背包已满，不能继续购买棋子了',
  ],
  [
    'dropping a tile from the shop on a free box buys it into that box',
    moveForDrop(spot('shop', 0), [70, 20], market),
    { act: MOVE_CODE.buy, optPai: 5, optIdx: 0, optIdx1: 2 },
  ],
  [
    'a tile from the shop can’t be dropped into an occupied box',
    moveForDrop(spot('shop', 0), spotPosition(spot('box', 1)), market),
    null,
  ],
  [
    'dropping a tile of the hand on the shop sells it',
    moveForDrop(spot('hand', 1), [0, 90], market),
    { act: MOVE_CODE.sell, optPai: 33, optIdx: 1 },
  ],
  [
    'selling a kong sends the value of its tile',
    moveForDrop(spot('group', 0), [0, 90], kong),
    { act: MOVE_CODE.sell, optPai: 40, optIdx: 0 },
  ],
  [
    'a kong takes the space of three tiles, so a tapped tile from a box no longer fits into the hand, and a text says what to do instead',
    moveForTap(spot('box', 1), kong),
    '手牌已满，请把牌拖到要换掉的手牌上',
  ],
  [
    'tapping a tile of the hand while all boxes are full shows what to do instead',
    moveForTap(spot('hand', 0), full),
    '背包已满，请把牌拖到要换掉的牌上',
  ],
  [
    'dropping a tile from a box on one in the hand exchanges them',
    moveForDrop(spot('box', 1), [-430, -230], market),
    { act: MOVE_CODE.exchangeBox, optPai: 23, optIdx: 1, optPai1: 11, optIdx1: 0 },
  ],
  [
    'dropping a tile from a box on a free place in the hand moves it there',
    moveForDrop(spot('box', 1), [200, -250], market),
    { act: MOVE_CODE.take, optPai: 23, optIdx: 1 },
  ],
  [
    'dropping a tile from a box between the hand and the boxes does nothing',
    moveForDrop(spot('box', 1), [200, -100], market),
    null,
  ],
  [
    'dropping a tile of the hand on an occupied box exchanges them',
    moveForDrop(spot('hand', 0), [170, 20], market),
    { act: MOVE_CODE.exchangeHand, optPai: 11, optIdx: 0, optPai1: 23, optIdx1: 1 },
  ],
  [
    'dropping a tile of the hand on a free box stores it there',
    moveForDrop(spot('hand', 0), [273, 20], market),
    { act: MOVE_CODE.store, optPai: 11, optIdx: 0, optIdx1: 0 },
  ],
])('%s', (_, move, expected) => {
  expect(move).toEqual(expected);
});
