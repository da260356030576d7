import { formatTime_obj } from '../../../../core/tools/times.ts';

const UNIT_NAMES = { d: '天', h: '小时', m: '分钟', s: '秒' } as const;
type Unit = keyof typeof UNIT_NAMES;

/**
 * Returns the remaining time as text. Patterns such as "dh|hm|ms" are tried in order: the first one whose largest unit
 * isn't 0 is used, or else the last one.
 */
export function remainingTimeText(seconds: number, patterns: string): string {
  const time = formatTime_obj(Math.max(0, seconds));
  const unitLists = patterns.split('|').map((pattern) => Array.from(pattern) as Unit[]);
  const units = unitLists.find(([largestUnit]) => time[largestUnit!] > 0) ?? unitLists.at(-1)!;
  return units.map((unit) => `${time[unit]}${UNIT_NAMES[unit]}`).join('');
}
