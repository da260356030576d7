/*
 * Sets the prices on the dice board. Rows built from `shop` take the board's coins, while rows
 * built from `pack` take money, diamonds or an advertisement. Packs with `goods_type` 1 name a row
 * of rewards, so 5131 isn't an item.
 */
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

/**
 * An item id, not a member of `ShopCurrency`; `currency` accepts both.
 */
const BOARD_COIN = 25;
/**
 * The limits differ per row: 2301 allows 5 per day, 2302 allows 10 per week, 2303 allows 20 per
 * month.
 */
const shop = { shop_id: ShopType.MonopolyItem, currency: BOARD_COIN, goods_name: '' };
/** Packs that are only sold in the window of the dice board. */
const pack = { shop_id: 0, goods_nums: 1 };

/** Goods that cost the board's own coins, followed by the board's packs. */
// biome-ignore format: a table
export const shopGoods: Goods[] = [
  { ...shop, goods_id: 2301, goods_price: 15, goods_reward: 11103, goods_nums: 1, limit_nums: 5, limit_type: 1 },
  { ...shop, goods_id: 2302, goods_price: 10, goods_reward: 11102, goods_nums: 1, limit_nums: 10, limit_type: 2 },
  { ...shop, goods_id: 2303, goods_price: 8, goods_reward: 901, goods_nums: 1, limit_nums: 20, limit_type: 3 },
  { ...shop, goods_id: 2304, goods_price: 5, goods_reward: 2, goods_nums: 2000 },
  { ...shop, goods_id: 2305, goods_price: 300, goods_reward: 20002, goods_nums: 1, limit_nums: 1 },
  { ...pack, goods_id: 2321, currency: ShopCurrency.money, goods_price: 1200, goods_name: '扬帆礼包', goods_type: 1, goods_reward: 5131, goods_icon: 'art://item-gift', limit_nums: 1, limit_type: 1, discount: '6' },
  { ...pack, goods_id: 2322, currency: ShopCurrency.diamond, goods_price: 60, goods_name: '远航礼包', goods_type: 1, goods_reward: 5132, goods_icon: 'art://item-gift', limit_nums: 3, limit_type: 1 },
  { ...pack, goods_id: 2323, currency: ShopCurrency.ad, goods_price: 0, goods_name: '每日补给', goods_type: 0, goods_reward: 11102, goods_nums: 1, goods_icon: 'art://item-die', limit_nums: 2, limit_type: 1 },
];
