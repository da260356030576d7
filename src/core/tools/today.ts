import { serverTime } from './serverTime.ts';
import { isSameDay } from './times.ts';

/** For all that happens once a day: the server's time, by the player's calendar. */
export function isToday(serverMs: number): boolean {
  return isSameDay(serverMs, serverTime.now());
}
