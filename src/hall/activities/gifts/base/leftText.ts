import { formatTime_obj } from '../../../../core/tools/times.ts';

const UNIT_NAMES = { d: '天', h: '小时', m: '分钟', s: '秒' } as const;

/**
 * Returns the remaining time as text. Patterns such as "dh|hm|ms" are tried in order: the first one whose largest unit
 * isn't 0 is used, or else the last one.
 */
export function remainingTimeText(seconds: number, patterns: string): string {
  const time = formatTime_obj(Math.max(0, seconds));
  const allPatterns = patterns.split('|');
  const pattern = allPatterns.find(([largest]) => time[largest as keyof typeof UNIT_NAMES] > 0) ?? allPatterns.at(-1)!;
  return Array.from(
    pattern as string,
    (unit) => time[unit as keyof typeof UNIT_NAMES] + UNIT_NAMES[unit as keyof typeof UNIT_NAMES],
  ).join('');
}
