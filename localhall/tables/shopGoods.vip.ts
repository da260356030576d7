import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

/** Adding a VIP level to these numbers gives the ids of its daily and weekly pack, and of their contents. */
const DAILY = 8100;
const WEEKLY = 8200;
const LEVELS = Array.from({ length: 10 }, (_, level) => level);

export const vipGifts = (level: number) => ({
  rewardBuy: DAILY + level,
  rewardBuy1: DAILY + level,
  rewardBuy2: WEEKLY + level,
});

type Offer = Pick<Goods, 'currency' | 'goods_price' | 'goods_info' | 'limit_type'>;

const gift = (goods_id: number, vip: number, offer: Offer): Goods => ({
  goods_id,
  goods_reward: goods_id,
  goods_type: 1,
  goods_nums: 1,
  goods_name: `贵族${vip + 1}礼包`,
  goods_icon: 'art://item-gift',
  shop_id: ShopType.Guizu,
  limit_nums: 1,
  vip,
  ...offer,
});

/** Packs for players who have reached a VIP level: one per day for diamonds, and one per week for money. */
export const shopGoods: Goods[] = LEVELS.flatMap((vip) => [
  gift(DAILY + vip, vip, {
    currency: ShopCurrency.diamond,
    goods_price: 30 * (vip + 1),
    goods_info: '150%返利',
    limit_type: 1,
  }),
  gift(WEEKLY + vip, vip, {
    currency: ShopCurrency.money,
    goods_price: 600 * (vip + 1),
    goods_info: '300%返利',
    limit_type: 2,
  }),
]);

export const vipContents = LEVELS.flatMap((vip) => [
  { reward_id: DAILY + vip, prop_ids: [2, 901], prop_nums: [45_000 * (vip + 1), 1 + vip] },
  { reward_id: WEEKLY + vip, prop_ids: [1, 2, 902], prop_nums: [60 * (vip + 1), 120_000 * (vip + 1), 2] },
]);
