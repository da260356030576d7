import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { TableRows } from '../resources.ts';

const { ad, coin, diamond } = ShopCurrency;

/** Each item is sold twice: for diamonds, and up to three times a day for watching an advertisement. */
const pair = (goods_id: number, goods_reward: number, goods_name: string, goods_price: number, goods_icon: string) => {
  const commonFields = { shop_id: ShopType.c10Shop, goods_name, goods_reward, goods_nums: 1, goods_icon };
  return [
    { ...commonFields, goods_id, currency: diamond, goods_price },
    { ...commonFields, goods_id: goods_id + 1, currency: ad, goods_price: 0, limit: [3, 1] },
  ];
};

const dress = (goods_id: number, goods_reward: number, goods_name: string, currency: number, goods_price: number) => ({
  ...{ goods_id, goods_reward, goods_name, currency, goods_price },
  ...{ shop_id: ShopType.Makeup, goods_nums: 1, goods_icon: 'art://game-ten' },
});

/** Props and skins of the make-ten game. */
export const shopGoods: TableRows<'shopGoods'>['rows'] = [
  ...pair(1701, 3041, '双倍牌', 10, 'art://tiles/tile-60'),
  ...pair(1703, 3042, '延时牌', 10, 'art://tiles/tile-61'),
  ...pair(1705, 3043, '炸弹牌', 12, 'art://tiles/tile-62'),
  ...pair(1707, 3028, '洗牌', 5, 'art://item-shuffle'),
  ...pair(1709, 3029, '提示', 2, 'art://item-hint'),
  ...pair(1711, 3031, '透视', 3, 'art://item-look'),
  dress(1721, 20761, '胭脂牌桌', coin, 50_000),
  dress(1722, 20762, '青瓷牌桌', diamond, 180),
];
