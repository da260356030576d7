import { expect, test } from 'vitest';
import { dropped, middleOf, type Spot, tapped } from './gestures.ts';
import { ACT, emptyMarket } from './Market.ts';

const tile = (value: number, flag = 0) => ({ value, flag });
const market = {
  ...emptyMarket(),
  crystals: 6,
  shop: [tile(5), tile(12)],
  boxes: [tile(0), tile(23), tile(0)],
  hand: [tile(11), tile(33)],
};
const full = { ...market, boxes: [tile(1), tile(2), tile(3)] };
const kong = { ...market, hand: Array.from({ length: 11 }, () => tile(1)), groups: [tile(40)] };
const spot = (row: Spot['row'], at: number): Spot => ({ row, at });

test.each<[string, unknown, unknown]>([
  ['buys by a tap', tapped(spot('shop', 1), market), { act: ACT.buy, optPai: 12, optIdx: 1, optIdx1: 0 }],
  ['says that the bag is full', tapped(spot('shop', 1), full), '背包已满，不能继续购买棋子了'],
  [
    'buys into the box meant',
    dropped(spot('shop', 0), [70, 20], market),
    { act: ACT.buy, optPai: 5, optIdx: 0, optIdx1: 2 },
  ],
  ['not into a full one', dropped(spot('shop', 0), middleOf(spot('box', 1)), market), null],
  ['sells over the shop', dropped(spot('hand', 1), [0, 90], market), { act: ACT.sell, optPai: 33, optIdx: 1 }],
  ['sells a kong by its tile', dropped(spot('group', 0), [0, 90], kong), { act: ACT.sell, optPai: 40, optIdx: 0 }],
  ['has room for three tiles less', tapped(spot('box', 1), kong), null],
  [
    'exchanges with a tile of the hand',
    dropped(spot('box', 1), [-430, -230], market),
    { act: ACT.exchangeBox, optPai: 23, optIdx: 1, optPai1: 11, optIdx1: 0 },
  ],
  ['takes a tile to the hand', dropped(spot('box', 1), [200, -250], market), { act: ACT.take, optPai: 23, optIdx: 1 }],
  ['lets it go elsewhere', dropped(spot('box', 1), [200, -100], market), null],
  [
    'exchanges with a box',
    dropped(spot('hand', 0), [170, 20], market),
    { act: ACT.exchangeHand, optPai: 11, optIdx: 0, optPai1: 23, optIdx1: 1 },
  ],
  [
    'lays a tile into a box',
    dropped(spot('hand', 0), [273, 20], market),
    { act: ACT.store, optPai: 11, optIdx: 0, optIdx1: 0 },
  ],
])('%s', (_, move, expected) => {
  expect(move).toEqual(expected);
});
