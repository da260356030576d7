import { D, rowsOf } from '../../../../core/config/D.ts';
import { ShopCurrency, ShopType } from '../../../../core/constants/shopGoods.ts';
import type { ItemDressRow } from '../../../../core/state/dress.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';
import { type Price, priceOf } from '../../../../ui/shop/price.ts';

const { free, coin, diamond, activity, share, ad, money } = ShopCurrency;
/** Currencies in the order in which players prefer them. All others come last. */
const CURRENCY_ORDER: readonly number[] = [free, coin, diamond, activity, share, ad, money];

/** Returns the id of the skin that the goods grant, or undefined if they don't belong to the skin shop. */
export function dressIdOf({ shop_id, goods_reward }: GoodsRow): number | undefined {
  return shop_id === ShopType.Makeup ? D.itemList[goods_reward]?.effectParameter : undefined;
}

/** Returns the goods of the skin shop that grant this skin, sorted by id. */
export function offersOf(dressId: number): GoodsRow[] {
  return rowsOf(D.shopGoods)
    .filter((goods) => dressIdOf(goods) === dressId)
    .sort((a, b) => a.goods_id - b.goods_id);
}

/** Returns the cheapest of the offers that are in the most preferred currency. */
export function bestOffer(offers: readonly GoodsRow[]): GoodsRow | undefined {
  const preferredCurrency =
    CURRENCY_ORDER.find((currency) => offers.some((offer) => offer.currency === currency)) ?? offers[0]?.currency;
  const [cheapest] = offers
    .filter(({ currency }) => currency === preferredCurrency)
    .sort((a, b) => a.goods_price - b.goods_price);
  return cheapest;
}

/** Describes the price of an offer, or how else to get the skin. */
export function offerPrice(offer: GoodsRow, dress: ItemDressRow | undefined): Price {
  if (offer.currency === activity) return { words: dress?.buydescribe || '活动限定' };
  return priceOf(offer);
}
