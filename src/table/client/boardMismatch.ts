import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';

/** A table is requested again at most `MAX_REQUESTS` times within `PERIOD_MS`. */
const MAX_REQUESTS = 5;
const PERIOD_MS = 60_000;

let mismatchTimes: number[] = [];

/**
 * Called when the table shown here doesn't match the server's. Requests the table's full state. If that was necessary
 * too often, the player leaves the table instead, so that the requests don't go on forever.
 */
export function handleBoardMismatch(table: { requestFullTable(): void }, error: unknown): void {
  log.warn('requesting the whole table again, because a message did not fit the board:', error);

  const now = clock.now();
  const recentTimes = mismatchTimes.filter((time) => now - time < PERIOD_MS);
  mismatchTimes = [...recentTimes, now];

  if (mismatchTimes.length <= MAX_REQUESTS) {
    table.requestFullTable();
    return;
  }

  mismatchTimes = [];
  eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => hub.UiToast.showToast('牌桌数据异常，请稍后再试'));
}
