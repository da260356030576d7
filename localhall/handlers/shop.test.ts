/*
 * Sells an item limited to three pieces per day through the `buySeveralGoods` handler and compares
 * the bag before and after each attempt, on a virtual clock that can jump to the next day.
 */
import { expect, test } from 'vitest';
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { HAMMER } from '../items.ts';
import { shopGoods } from '../tables/shopGoods.ts';
import { countOf } from './bagItems.ts';
import { handlers } from './shop.ts';

const DAY = 86_400_000;

test('a player can’t buy more pieces per day than the limit, neither one by one nor several at once', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  player.user.holy_bean = 100;
  const initialHammers = countOf(player, HAMMER);

  const goods_id = 1;
  const content = { goods_name: '锤子', goods_reward: HAMMER, goods_nums: 1 };
  const price = { currency: ShopCurrency.diamond, goods_price: 10 };
  const threePerDay = { limit_nums: 3, limit_type: 1 };
  shopGoods.rows.push({ goods_id, shop_id: ShopType.Item, ...content, ...price, ...threePerDay });

  /** Tries to buy this many pieces, and returns how many the player has bought in total. */
  const buy = (buy_nums: number) => {
    handlers.buySeveralGoods!({ hall, player, fields: { goods_id, buy_nums } } as never);
    return countOf(player, HAMMER) - initialHammers;
  };

  expect(buy(4)).toBe(0);
  expect(buy(2)).toBe(2);
  // Two are already sold, and 2 + 2 exceeds 3, so the whole request is refused instead of being
  // cut to the one piece left.
  expect(buy(2)).toBe(2);
  expect(buy(1)).toBe(3);
  expect(buy(1)).toBe(3);

  time.advance(DAY);
  expect(buy(3)).toBe(6);
  // Six pieces at 10 each cost 60 of the 100; refused attempts cost nothing.
  expect(player.user.holy_bean).toBe(40);
});
