import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';

/** A table is requested again at most `MAX_REQUESTS` times within `PERIOD` milliseconds. */
const MAX_REQUESTS = 5;
const PERIOD_MS = 60_000;

let mismatchTimes: number[] = [];

/**
 * Called when the table shown here doesn't match the server's. Requests the table's full state. If that doesn't help,
 * the player leaves the table; otherwise both sides would go on like this for ever.
 */
export function handleBoardMismatch(table: { requestFullTable(): void }, error: unknown): void {
  log.warn('the table is asked for anew:', error);
  const now = clock.now();
  mismatchTimes = [...mismatchTimes.filter((time) => now - time < PERIOD_MS), now];
  if (mismatchTimes.length <= MAX_REQUESTS) {
    table.requestFullTable();
    return;
  }
  mismatchTimes = [];
  eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => hub.UiToast.showToast('牌桌数据异常，请稍后再试'));
}
