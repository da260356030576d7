import { serverTime } from './serverTime.ts';
import { isSameDay } from './times.ts';

/** Whether a server time is today, in the player's time zone. */
export function isToday(serverMs: number): boolean {
  return isSameDay(serverMs, serverTime.now());
}
