import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';

/** So often in so many milliseconds a table is asked for anew. */
const MOST = 5;
const SPAN = 60_000;

let misfits: number[] = [];

/**
 * What lies here is not what the server means: the whole table is asked for. Where that doesn't help the player is led
 * away, or both sides would go on like that for ever.
 */
export function hearMisfit(table: { askAnew(): void }, error: unknown): void {
  log.warn('the table is asked for anew:', error);
  const now = clock.now();
  misfits = [...misfits.filter((at) => now - at < SPAN), now];
  if (misfits.length <= MOST) {
    table.askAnew();
    return;
  }
  misfits = [];
  eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => hub.UiToast.showToast('牌桌数据异常，请稍后再试'));
}
