import { DurationType, isPermanent } from '../../core/constants/items.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { timeDurationDay } from '../../core/tools/times.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';
import type { ItemRow } from '../player/items.ts';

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
