import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import { isLeft } from '../../../../services/shop/goodsWords.ts';
import type { ShopEntry } from '../../../../services/shop/shopTypes.ts';

const WAYS: Record<number, string | undefined> = {
  [ShopCurrency.free]: '免费',
  [ShopCurrency.ad]: '广告',
  [ShopCurrency.share]: '分享',
};
const PERIODS = ['', '今日', '本周', '本月'];

/** Why it can't be had now; null when it can, empty when there is nothing to say. */
export function refusalOf(entry: ShopEntry): string | null {
  if (entry.can_buy === 1 && isLeft(entry)) return null;
  const period = PERIODS[entry.limit_buy_type];
  return period === undefined ? '' : `${period}${WAYS[entry.currency] ?? '购买'}次数已用尽`;
}

/** The goods of each item: for diamonds, and for an advertisement. One without a partner is left out. */
export const pairsOf = (goods: readonly ShopEntry[]): [ShopEntry, ShopEntry][] =>
  goods.flatMap((entry, at): [ShopEntry, ShopEntry][] => {
    const partner = goods[at + 1];
    return at % 2 || !partner ? [] : [[entry, partner]];
  });
