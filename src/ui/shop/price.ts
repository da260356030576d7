import { currencyOfItem } from '../../core/config/currencies.ts';
import { costsItem, ShopCurrency } from '../../core/constants/shopGoods.ts';
import { formatItemNum } from '../../core/tools/numbers.ts';
import type { PlateColor } from '../kit/palette.ts';
import type { GoodsRow } from './goods.ts';

const ACTIVITY_ONLY_TEXT = '活动限定';
const PRICE_TEXTS: Record<number, string | undefined> = {
  [ShopCurrency.free]: '免费获取',
  [ShopCurrency.ad]: '广告获取',
  [ShopCurrency.share]: '分享获取',
  [ShopCurrency.activity]: ACTIVITY_ONLY_TEXT,
};

export interface Price {
  /** Address of the currency's icon, which is shown before the price. */
  icon?: string;
  words: string;
}

export type PricedGoods = Pick<GoodsRow, 'currency' | 'goods_price' | 'goods_info'>;

/**
 * Returns the text and the icon on the button that sells the goods. With `showsFullText`, goods of an activity say
 * where to get them.
 */
export function priceOf({ currency, goods_price, goods_info }: PricedGoods, showsFullText = false): Price {
  if (currency === ShopCurrency.money) return { words: `${goods_price / 100}元` };
  if (currency === ShopCurrency.activity && showsFullText) return { words: goods_info || ACTIVITY_ONLY_TEXT };
  if (!costsItem(currency)) return { words: PRICE_TEXTS[currency] ?? '' };

  // Only prices in diamonds are never shortened.
  const words = currency === ShopCurrency.diamond ? `${goods_price}` : formatItemNum(currency, goods_price);
  return { icon: currencyOfItem(currency).icon, words };
}

const COLORS: Record<number, PlateColor | undefined> = {
  [ShopCurrency.diamond]: 'blue',
  [ShopCurrency.money]: 'gold',
  [ShopCurrency.activity]: 'paper',
};

/** Returns the color of buttons that sell goods for this currency. */
export const colorOfPrice = (currency: number): PlateColor => COLORS[currency] ?? 'jade';
