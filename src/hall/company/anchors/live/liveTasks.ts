import { formatTime_obj } from '../../../../core/tools/times.ts';

/** Describes how long the player has streamed today, in hours and minutes. Whole days are left out. */
export function liveTimeWords(seconds: number): string {
  const { h, m } = formatTime_obj(seconds);
  return `今日直播时长：${h ? `${h}时` : ''}${m}分`;
}
