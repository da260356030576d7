import { serverTime } from '../../core/tools/serverTime.ts';
import { isSameDay } from '../../core/tools/times.ts';

/** For all that happens once a day: the server's time, by the player's calendar. */
export function isToday(serverMs: number): boolean {
  return isSameDay(serverMs, serverTime.now());
}
