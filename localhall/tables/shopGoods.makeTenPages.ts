/*
 * Builds the make-ten game's page from pairs of rows, and adds two table skins that go to the
 * Makeup page instead. Shuffle, hint and look cost the same here as in the game's own rows 811 to
 * 813, so a new price belongs in both places.
 */
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

/**
 * Only one of the skins costs coins.
 */
const { ad, coin, diamond } = ShopCurrency;

/** Each item is sold twice: for diamonds, and up to three times a day for watching an advertisement. */
const pair = (
  goods_id: number,
  goods_reward: number,
  goods_name: string,
  goods_price: number,
  goods_icon: string,
): Goods[] => {
  // Shared by both rows, so that either way of paying gives the same item.
  const commonFields = { shop_id: ShopType.c10Shop, goods_name, goods_reward, goods_nums: 1, goods_icon };
  // The second row takes the next id: 1701 also uses 1702, so the next pair has to start at 1703.
  return [
    { ...commonFields, goods_id, currency: diamond, goods_price },
    { ...commonFields, goods_id: goods_id + 1, currency: ad, goods_price: 0, limit_nums: 3, limit_type: 1 },
  ];
};

const dressFields = { shop_id: ShopType.Makeup, goods_nums: 1 };

/** Props and skins of the make-ten game. */
export const shopGoods: Goods[] = [
  ...pair(1701, 3041, '双倍牌', 10, 'art://tiles/tile-60'),
  ...pair(1703, 3042, '延时牌', 10, 'art://tiles/tile-61'),
  ...pair(1705, 3043, '炸弹牌', 12, 'art://tiles/tile-62'),
  ...pair(1707, 3028, '洗牌', 5, 'art://item-shuffle'),
  ...pair(1709, 3029, '提示', 2, 'art://item-hint'),
  ...pair(1711, 3031, '透视', 3, 'art://item-look'),
  {
    ...{ goods_id: 1721, goods_reward: 20761, goods_name: '胭脂牌桌', goods_icon: 'style://desk-rouge' },
    ...{ ...dressFields, currency: coin, goods_price: 50_000 },
  },
  {
    ...{ goods_id: 1722, goods_reward: 20762, goods_name: '青瓷牌桌', goods_icon: 'style://desk-sea' },
    ...{ ...dressFields, currency: diamond, goods_price: 180 },
  },
];
