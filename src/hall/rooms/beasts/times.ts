import { formatDateNew, formatTime_obj } from '../../../core/tools/times.ts';

/** Formats a duration in hours, minutes and seconds, and leaves out the days. */
export function formatClock(seconds: number): string {
  const { hh, mm, ss } = formatTime_obj(seconds);
  return `${hh}:${mm}:${ss}`;
}

/** Describes from when to when a room was open. Both times are in seconds. */
export const formatTimeSpan = (start: number, end: number): string =>
  [start, end].map((seconds) => formatDateNew('MM/DD HH:mm:ss', 1000 * seconds)).join(' ~ ');
