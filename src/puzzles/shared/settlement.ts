import { formatTime_obj } from '../../core/tools/times.ts';

/** When a ranking is settled: first, and every so many seconds. */
export interface SettlementRow {
  Id: number;
  Begin_Time: number;
  Reset_Time: number;
}

/** The next time after now, all in seconds; 0 when there is none. */
export function nextSettlement(row: Omit<SettlementRow, 'Id'>, now: number): number {
  const { Begin_Time: begin, Reset_Time: period } = row;
  if (begin > now) return begin;
  return period > 0 ? begin + (Math.floor((now - begin) / period) + 1) * period : 0;
}

/** Days and hours; minutes only when it is less than an hour. */
export function timeLeft(seconds: number): string {
  const { d, h, m } = formatTime_obj(Math.floor(seconds));
  const long = `${d ? `${d}天` : ''}${h ? `${h}小时` : ''}`;
  return long || (m ? `${m}分钟` : '');
}
