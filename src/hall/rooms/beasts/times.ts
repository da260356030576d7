import { formatDateNew, formatTime_obj } from '../../../core/tools/times.ts';

/** Days are not told. */
export function clockWords(seconds: number): string {
  const { hh, mm, ss } = formatTime_obj(seconds);
  return `${hh}:${mm}:${ss}`;
}

/** From when to when a room was open, in seconds. */
export const spanWords = (start: number, end: number): string =>
  [start, end].map((seconds) => formatDateNew('MM/DD HH:mm:ss', 1000 * seconds)).join(' ~ ');
