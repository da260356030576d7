/**
 * Texts for how many times a gift can still be bought. They depend on the period of the limit: forever, a day, a week
 * or a month.
 */

const PERIODS = ['', '今日', '本周', '本月'];
const LEFT = ['永久限购', '今日可买', '本周可买', '本月可买'];
const RULES = ['永久限购', '每日限购', '每周限购', '本月可买'];

export const limitWord = (kind = -1): string => LEFT[kind] ?? '限购';

export const timesLeft = (left: number, total: number, kind?: number): string =>
  total > 0 ? `${limitWord(kind)}${left}次` : '不限次数';

/** Returns a text with the number of purchases left and the total. */
export const timesOfAll = (left: number, total: number, kind = -1): string =>
  total > 0 ? `${RULES[kind] ?? '限购'}<color=#C2352A>${left}/${total}</color>` : '不限次数';

/** Returns an empty text if there is no limit, or if its period is unknown. */
export function stillToHave(left: number, total: number, kind = -1): string {
  const period = PERIODS[kind];
  return total > 0 && period !== undefined ? `${period}可买<color=#F9DB4A>${Math.max(left, 0)}</color>次` : '';
}
