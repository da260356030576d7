import { serverTime } from '../../core/tools/serverTime.ts';
import { formatDate, isSameDay } from '../../core/tools/times.ts';

/** The date that counts for everything that happens once a day: the server's time in the player's calendar. */
export function today(): string {
  return formatDate('yyyy-MM-dd', serverTime.now());
}

export function isToday(serverMs: number): boolean {
  return isSameDay(serverMs, serverTime.now());
}
