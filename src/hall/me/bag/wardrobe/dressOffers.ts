import { D, rowsOf } from '../../../../core/config/D.ts';
import { ShopCurrency, ShopType } from '../../../../core/constants/shopGoods.ts';
import type { ItemDressRow } from '../../../../core/state/dress.ts';
import { type Price, priceOf } from '../../../../services/shop/goodsWords.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';

declare module '../../../../core/state/dress.ts' {
  interface ItemDressRow {
    dressDes?: string;
    /** Address of its picture in a list. */
    dressIcon?: string;
    /** 0 to 3. */
    qualityLv?: number;
    /** Where to get what can't be bought. */
    buydescribe?: string;
  }
}

const { free, coin, diamond, activity, share, ad, money } = ShopCurrency;
/** The way that a player likes best comes first. */
const ORDER: readonly number[] = [free, coin, diamond, activity, share, ad, money];

/** What brings the dress in the shop of dresses, by goods id. */
export function offersOf(dressId: number): GoodsRow[] {
  const grants = ({ shop_id, goods_reward }: GoodsRow) =>
    shop_id === ShopType.Makeup && D.itemList[goods_reward]?.effectParameter === dressId;
  return rowsOf(D.shopGoods)
    .filter(grants)
    .sort((a, b) => a.goods_id - b.goods_id);
}

/** The cheapest one of the first currency that there is. */
export function bestOffer(offers: readonly GoodsRow[]): GoodsRow | undefined {
  const currency = ORDER.find((one) => offers.some((offer) => offer.currency === one));
  return offers
    .filter((offer) => offer.currency === currency)
    .reduce<GoodsRow | undefined>((best, one) => (best && best.goods_price <= one.goods_price ? best : one), undefined);
}

/** What an offer costs, or how else the dress is had. */
export function offerPrice(offer: GoodsRow, dress: ItemDressRow | undefined): Price {
  if (offer.currency === activity) return { words: dress?.buydescribe || '活动限定' };
  if (offer.currency === share) return { words: '分享获取' };
  return priceOf(offer);
}
