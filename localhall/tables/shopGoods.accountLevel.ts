/*
 * Defines two packs that can be bought once each, one for diamonds and one for coins.
 */
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

/**
 * `satisfies` checks these fields but keeps them known as present; a `Partial<Goods>` annotation
 * would make them optional in the rows.
 */
const once = { shop_id: ShopType.Item, goods_icon: 'art://item-gift', limit_nums: 1 } satisfies Partial<Goods>;

/** Packs that an account level unlocks. */
// biome-ignore format: a table
export const shopGoods: Goods[] = [
  { ...once, goods_id: 391, currency: ShopCurrency.diamond, goods_price: 60, goods_name: '5级礼包', goods_type: 1, goods_reward: 1602, goods_nums: 1 },
  { ...once, goods_id: 392, currency: ShopCurrency.coin, goods_price: 20000, goods_name: '8级礼包', goods_reward: 901, goods_nums: 10 },
];
