const LIMITS = ['永久限购', '今日可买', '本周可买', '本月可买'];

/** How often something can still be had, by the time for which that counts. */
export const timesLeft = (left: number, total: number, kind = -1): string =>
  total > 0 ? `${LIMITS[kind] ?? '限购'}${left}次` : '不限次数';
