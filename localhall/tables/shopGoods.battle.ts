import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { GIFTS, GOODS } from '../battleroom/goods.ts';
import type { Goods } from './shopGoods.ts';

/** The goods contain no items for the hall, because the battle rooms' server delivers their contents. */
const commonFields = { shop_id: 0, currency: ShopCurrency.diamond, goods_type: 2, goods_reward: 0, goods_nums: 0 };

export const shopGoods: Goods[] = [
  ...GOODS.map(({ id, name, price, isPermanent }) => ({
    ...commonFields,
    goods_id: id,
    goods_name: name,
    goods_price: price,
    limit_nums: isPermanent ? 1 : 0,
  })),
  ...GIFTS.map(({ id, price }) => ({ ...commonFields, goods_id: id, goods_name: '松晶返还', goods_price: price })),
];
