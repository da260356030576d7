/*
 * Tests the local hall's rules for goods that are sold in a chain, one per day, by moving a
 * virtual clock from day to day.
 */
import { afterEach, expect, test } from 'vitest';
import { kinds } from '../../../../../localhall/activities/giftsSequence.ts';
import type { Player } from '../../../../../localhall/Players.ts';
import type { Goods } from '../../../../../localhall/tables/shopGoods.ts';
import { ActiveType } from '../../../../core/constants/ActiveType.ts';
import { setClock, VirtualClock } from '../../../../engine/clock.ts';

const DAY = 86_400_000;
const chain = kinds[ActiveType.ActTypeSequenceBuy]!;
/**
 * All calls of `buyOn` share this player, so each expectation builds on the purchases before it
 * and their order matters.
 */
const player = { more: {} } as Player;

afterEach(() => void setClock(new VirtualClock(0)));

/** Tries to buy the goods on this day. Returns whether that worked, and the activity's details afterwards. */
function buyOn(day: number, goods_id: number) {
  setClock(new VirtualClock(day * DAY));
  const goods = { goods_id } as Goods;
  const isSold = !chain.purchaseError!(player, goods);
  // The sale is recorded only if the check before it found no error, so a refused purchase leaves
  // the chain as it was.
  if (isSold) chain.sold!(null as never, player, goods, 1);
  return [isSold, chain.data(player, null as never, null as never)];
}

test('each day only the goods of that day can be bought, and a player who misses a day starts again with those of the first day', () => {
  expect(buyOn(100, 51002)).toMatchObject([false, { day_index: 1, left_num: 1 }]);
  expect(buyOn(100, 51001)).toMatchObject([true, { day_index: 1, left_num: 0 }]);
  expect(buyOn(100, 51001)[0]).toBe(false);
  expect(buyOn(101, 51002)).toMatchObject([true, { day_index: 2, left_num: 0 }]);
  // Nothing was bought on day 102, so on day 103 the third goods are refused and the chain is back
  // at day 1.
  expect(buyOn(103, 51003)).toMatchObject([false, { day_index: 1, left_num: 1 }]);
});
