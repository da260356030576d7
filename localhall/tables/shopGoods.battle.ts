import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { GIFTS, GOODS } from '../battleroom/goods.ts';
import type { Goods } from './shopGoods.ts';

/** The goods contain no items for the hall, because the battle rooms' server delivers their contents. */
const commonFields = { shop_id: 0, currency: ShopCurrency.diamond, goods_type: 2, goods_reward: 0, goods_nums: 0 };

export const shopGoods: Goods[] = [
  ...Object.entries(GOODS).map(
    ([id, goods]): Goods => ({
      ...commonFields,
      goods_id: Number(id),
      goods_name: goods!.name,
      goods_price: goods!.price,
      limit_nums: goods!.isPermanent ? 1 : 0,
    }),
  ),
  ...GIFTS.map(({ id, price }) => ({ ...commonFields, goods_id: id, goods_name: '松晶返还', goods_price: price })),
];
