import { D } from '../../core/config/D.ts';
import { DurationType, isPermanent } from '../../core/constants/items.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { format } from '../../core/tools/numbers.ts';
import { timeDurationDay } from '../../core/tools/times.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import { registerPictures } from '../../engine/assets/pictures.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';
import type { ItemRow } from '../player/items.ts';

registerPictures({
  'shop_res://icon/ico_coin1': 'art://item-coin',
  'shop_res://icon/ico_coin2': 'art://item-diamond',
});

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
  if (currency === ShopCurrency.diamond) return { icon: 'shop_res://icon/ico_coin2', words: `${goods_price}` };
  if (currency === ShopCurrency.coin) return { icon: 'shop_res://icon/ico_coin1', words: format(goods_price) };
  if (currency === ShopCurrency.activity && showsFullText) return { words: goods_info || ACTIVITY_ONLY_TEXT };

  const fixedText = PRICE_TEXTS[currency];
  if (fixedText) return { words: fixedText };

  // The goods are paid for with an item from the bag, and `currency` is the id of that item.
  return { icon: D.itemList[currency]?.itemIcon, words: format(goods_price) };
}

type Limit = Pick<ShopEntry, 'limit_buy_type' | 'total_buy_count' | 'current_buy_count'>;

const LIMIT_PERIODS = ['剩余限购', '今日限购', '本周限购', '本月限购'];

/** Returns the period to which a purchase limit applies, or an empty string if its type is unknown. */
export const limitWords = ({ limit_buy_type }: Pick<Limit, 'limit_buy_type'>): string =>
  LIMIT_PERIODS[limit_buy_type] ?? '';

/** Returns the period of a purchase limit and how many purchases are left, or an empty string if there is no limit. */
export function limitText({ limit_buy_type, total_buy_count: maxCount, current_buy_count }: Limit): string {
  const period = maxCount > 0 && LIMIT_PERIODS[limit_buy_type];
  if (!period) return '';

  const remainingCount = Math.max(maxCount - current_buy_count, 0);
  return `${period}${remainingCount}/${maxCount}`;
}

/** Whether the purchase limit allows the player to buy the goods again. */
export const isWithinLimit = ({
  total_buy_count: maxCount,
  current_buy_count,
}: Omit<Limit, 'limit_buy_type'>): boolean => !maxCount || current_buy_count < maxCount;

const REFUSED_PERIODS = ['', '今日', '本周', '本月'];

/**
 * Returns the text that replaces the buy button of goods that the player has bought, for example "今日已购买". The period
 * tells them when they can buy the goods again.
 */
export const boughtText = ({ limit_buy_type }: Pick<Limit, 'limit_buy_type'>): string =>
  `${REFUSED_PERIODS[limit_buy_type] ?? ''}已购买`;

const PURCHASE_KINDS: Record<number, string | undefined> = {
  [ShopCurrency.free]: '免费',
  [ShopCurrency.ad]: '广告',
  [ShopCurrency.share]: '分享',
};

/** Returns the text of the stamp on goods that the player has bought as often as allowed. */
export const soldOutText = ({ currency }: Pick<GoodsRow, 'currency'>): string =>
  PURCHASE_KINDS[currency] ? '已领取' : '已售罄';

/**
 * Returns the reason why the goods can't be bought now. Null if they can be bought, empty if there is no reason to
 * show.
 */
export function refusalReason(entry: ShopEntry): string | null {
  if (entry.can_buy === 1 && isWithinLimit(entry)) return null;

  const period = REFUSED_PERIODS[entry.limit_buy_type];
  if (period === undefined) return '';

  const purchaseKind = PURCHASE_KINDS[entry.currency] ?? '购买';
  return `${period}${purchaseKind}次数已用尽`;
}

type ItemDuration = Pick<ItemRow, 'duringType' | 'duringTime'>;

const DURATION_UNITS: Record<number, string | undefined> = { [DurationType.DAYS]: '天', [DurationType.HANDS]: '局数' };

/** Returns how long the player keeps an item. */
export function expireText(item: ItemDuration): string {
  if (isPermanent(item)) return '永久';

  const { duringType = DurationType.PERMANENT, duringTime = 0 } = item;
  if (duringType === DurationType.SECONDS) return timeDurationDay(duringTime);
  return `${duringTime}${DURATION_UNITS[duringType] ?? ''}`;
}
