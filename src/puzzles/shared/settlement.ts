import { formatTime_obj } from '../../core/tools/times.ts';

/** When a ranking is settled: the first time, and after that at an interval, both in seconds. */
export interface SettlementRow {
  Id: number;
  Begin_Time: number;
  Reset_Time: number;
}

/** Returns the time of the next settlement after `now`, or 0 if there is none. All times are in seconds. */
export function nextSettlement(row: Omit<SettlementRow, 'Id'>, now: number): number {
  const { Begin_Time: firstTime, Reset_Time: interval } = row;
  if (firstTime > now) return firstTime;
  if (interval <= 0) return 0;
  const pastIntervals = Math.floor((now - firstTime) / interval);
  return firstTime + (pastIntervals + 1) * interval;
}

/** Writes days and hours, or minutes if less than an hour is left. */
export function timeLeft(seconds: number): string {
  const { d: days, h: hours, m: minutes } = formatTime_obj(Math.floor(seconds));
  const daysText = days ? `${days}天` : '';
  const hoursText = hours ? `${hours}小时` : '';
  const minutesText = minutes ? `${minutes}分钟` : '';
  return daysText + hoursText || minutesText;
}
