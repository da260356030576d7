/**
 * Texts for how many times a gift can still be bought. They depend on the period of the limit: forever, a day, a week
 * or a month.
 */

const PERIOD_NAMES = ['', '今日', '本周', '本月'];
const REMAINING_TEXTS = ['永久限购', '今日可买', '本周可买', '本月可买'];
const LIMIT_TEXTS = ['永久限购', '每日限购', '每周限购', '本月可买'];

export const limitPrefix = (kind = -1): string => REMAINING_TEXTS[kind] ?? '限购';

export const purchasesLeftText = (left: number, total: number, kind?: number): string =>
  total > 0 ? `${limitPrefix(kind)}${left}次` : '不限次数';

/** Returns a text with the number of purchases left and the total. */
export const purchasesLeftOfTotalText = (left: number, total: number, kind = -1): string =>
  total > 0 ? `${LIMIT_TEXTS[kind] ?? '限购'}<color=#C2352A>${left}/${total}</color>` : '不限次数';

/** Returns an empty text if there is no limit, or if its period is unknown. */
export function stillAvailableText(left: number, total: number, kind = -1): string {
  const period = PERIOD_NAMES[kind];
  return total > 0 && period !== undefined ? `${period}可买<color=#F9DB4A>${Math.max(left, 0)}</color>次` : '';
}
