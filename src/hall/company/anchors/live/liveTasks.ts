import { formatTime_obj } from '../../../../core/tools/times.ts';

/** Today's stream in words; whole days don't count. */
export function liveTimeWords(seconds: number): string {
  const { h, m } = formatTime_obj(seconds);
  return `今日直播时长：${h ? `${h}时` : ''}${m}分`;
}
