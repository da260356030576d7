const LIMITS = ['永久限购', '今日可买', '本周可买', '本月可买'];

/** For which time a limit counts. */
export const limitWord = (kind = -1): string => LIMITS[kind] ?? '限购';

/** How often something can still be had, by the time for which that counts. */
export const timesLeft = (left: number, total: number, kind?: number): string =>
  total > 0 ? `${limitWord(kind)}${left}次` : '不限次数';
