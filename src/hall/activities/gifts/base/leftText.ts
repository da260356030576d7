import { formatTime_obj } from '../../../../core/tools/times.ts';

const UNITS = { d: '天', h: '小时', m: '分钟', s: '秒' } as const;

/**
 * Returns the remaining time as text. Patterns such as "dh|hm|ms" are tried in order: the first one whose largest unit
 * isn't 0 is used, or else the last one.
 */
export function leftText(seconds: number, patterns: string): string {
  const time = formatTime_obj(Math.max(0, seconds));
  const all = patterns.split('|');
  const pattern = all.find(([largest]) => time[largest as keyof typeof UNITS] > 0) ?? all.at(-1)!;
  return Array.from(
    pattern as string,
    (unit) => time[unit as keyof typeof UNITS] + UNITS[unit as keyof typeof UNITS],
  ).join('');
}
