/*
 * Tests how packs in the two kinds of chains are shown: one with a pack for each day, the other
 * with packs that unlock one another.
 */
import { expect, test } from 'vitest';
import { D } from '../../../../core/config/D.ts';
import { dayPackState, stepPackState } from './standings.ts';

test.each<[at: number, today: number, left: number, isBought: boolean, tip: string]>([
  [0, 1, 1, false, ''],
  [0, 1, 0, true, '礼包已售罄'],
  [2, 1, 1, false, '第3天才能购买此礼包哦~'],
  [0, 3, 1, true, '只能购买当天的礼包哦~'],
  // Day 8 comes after the last day of the chain, so nothing can be bought any more.
  [6, 8, 1, true, '只能购买当天的礼包哦~'],
])(
  'in a series with one pack a day, the pack at index %i on day %i with %i left is shown as bought: %s, with the tip "%s"',
  (at, today, left, isBought, tip) => {
    expect(dayPackState(at, today, left)).toEqual({ isBought, tip });
  },
);

test('a locked pack names the pack that unlocks it', () => {
  // Only goods 1 has a name here, so a pack that follows any other goods falls back to the general
  // wording.
  D.shopGoods = { 1: { goods_name: '登高礼' } } as never;

  const step = (goods_id: number, can_buy: number, buy_time = 0) => ({ goods_id, can_buy, buy_time, buy_limit: 1 });
  // The third pack is both locked and bought up, which shows that being sold out takes precedence
  // over being locked.
  const steps = [step(1, 0), step(2, 0), step(3, 0, 1), step(4, 1), step(5, 1, 2)];
  expect(steps.map((_, at) => stepPackState(steps, at))).toMatchObject([
    { isBought: false, tip: '需购买上一个礼包后解锁' },
    { isBought: false, tip: '需购买登高礼后解锁' },
    { isBought: true, tip: '礼包已售罄~' },
    { isBought: false, tip: '' },
    { isBought: true, tip: '礼包已售罄~' },
  ]);
});
