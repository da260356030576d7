/**
 * Texts for how many times a gift can still be bought. They depend on the period of the limit: forever, a day, a week
 * or a month.
 */

/** Goods in a list of gifts. The server may leave out numbers that are 0. */
export interface LimitedGoods {
  goods_id: number;
  /** 0 if the player can't buy the goods now. */
  can_buy?: number;
  /** How many times the player can buy the goods (0 for no limit), can still buy them, and has bought them. */
  total_buy_count: number;
  remain_buy_count?: number;
  current_buy_count?: number;
}

const PERIOD_NAMES = ['', '今日', '本周', '本月'];
const REMAINING_TEXTS = ['永久限购', '今日可买', '本周可买', '本月可买'];
const LIMIT_TEXTS = ['永久限购', '每日限购', '每周限购', '本月可买'];

/** `period` is the `limit_type` of the goods: 0 forever, 1 a day, 2 a week, 3 a month. */
export const limitPrefix = (period = -1): string => REMAINING_TEXTS[period] ?? '限购';

export const purchasesLeftText = (left: number, total: number, period?: number): string =>
  total > 0 ? `${limitPrefix(period)}${left}次` : '不限次数';

/** Returns a text with the number of purchases left and the limit. */
export const purchasesLeftOfTotalText = (left: number, total: number, period = -1): string =>
  total > 0 ? `${LIMIT_TEXTS[period] ?? '限购'}<color=#C2352A>${left}/${total}</color>` : '不限次数';

/**
 * Returns a text with the number of times that a gift can still be bought; empty if there is no limit, or if its period
 * is unknown.
 */
export function stillAvailableText(left: number, total: number, period = -1): string {
  const periodName = PERIOD_NAMES[period];
  const isUnlimited = total <= 0;
  if (isUnlimited || periodName === undefined) return '';
  return `${periodName}可买<color=#F9DB4A>${Math.max(left, 0)}</color>次`;
}
