import { ShopCurrency } from '../../../core/constants/shopGoods.ts';
import { isLeft } from '../../../services/shop/goodsWords.ts';
import type { ShopEntry } from '../../../services/shop/shopTypes.ts';

const PERIODS = ['', '今日', '本周', '本月'];
const WAYS: Record<number, string | undefined> = {
  [ShopCurrency.free]: '免费',
  [ShopCurrency.ad]: '广告',
  [ShopCurrency.share]: '分享',
};

/** How many more can be had, in the period of the goods; empty without a limit. */
export function leftText({ total_buy_count: most, current_buy_count: had }: ShopEntry, period = -1): string {
  const words = PERIODS[period];
  return most > 0 && words !== undefined ? `${words}可买<color=#F9DB4A>${Math.max(most - had, 0)}</color>次` : '';
}

export const isSold = (entry: ShopEntry): boolean => entry.can_buy === 1 && isLeft(entry);

/** Why nothing more is sold. */
export function refusalText({ currency, limit_buy_type }: ShopEntry): string {
  const period = PERIODS[limit_buy_type];
  return period === undefined ? '' : `${period}${WAYS[currency] ?? '购买'}次数已用尽`;
}
