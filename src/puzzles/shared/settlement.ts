import { formatTime_obj } from '../../core/tools/times.ts';

/** When a ranking is settled: the first time, and after that at an interval, both in seconds. */
export interface SettlementRow {
  Id: number;
  Begin_Time: number;
  Reset_Time: number;
}

/** Returns the time of the next settlement after `now`, or 0 if there is none. All times are in seconds. */
export function nextSettlement(row: Omit<SettlementRow, 'Id'>, now: number): number {
  const { Begin_Time: begin, Reset_Time: period } = row;
  if (begin > now) return begin;
  return period > 0 ? begin + (Math.floor((now - begin) / period) + 1) * period : 0;
}

/** Writes days and hours, or minutes if less than an hour is left. */
export function timeLeft(seconds: number): string {
  const { d, h, m } = formatTime_obj(Math.floor(seconds));
  const longText = `${d ? `${d}天` : ''}${h ? `${h}小时` : ''}`;
  return longText || (m ? `${m}分钟` : '');
}
