/*
 * Lists two single-use props that the elimination game sells for diamonds, at 5 and 3 each.
 */
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

/**
 * Adding 1000 to a page's id gives a `shop_id` that matches no page; the make-ten game's props
 * share this one.
 */
const commonFields = { shop_id: ShopType.c10Shop + 1000, currency: ShopCurrency.diamond, goods_nums: 1 };

/** Props of the elimination game. No shop page shows them. */
export const shopGoods: Goods[] = [
  {
    goods_id: 821,
    ...commonFields,
    goods_price: 5,
    goods_name: '换牌',
    goods_reward: 3030,
    goods_icon: 'art://item-exchange',
  },
  {
    goods_id: 822,
    ...commonFields,
    goods_price: 3,
    goods_name: '撤回',
    goods_reward: 3032,
    goods_icon: 'art://item-undo',
  },
];
