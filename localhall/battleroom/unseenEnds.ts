import type { HallServer } from '../HallServer.ts';
import { seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import type { BattleMessage } from './battleMessages.ts';
import { linksOf } from './links.ts';

/** How long a result is stored, in seconds. */
const RESULT_LIFETIME = 300;

/** Results that players may not have received. Players who lost their connection see them if they return soon. */
const unseenEnds = perHall(() => new Map<number, { until: number; told: readonly BattleMessage[] }>());

export function keepEnd(hall: HallServer, uid: number, told: readonly BattleMessage[]): void {
  unseenEnds(hall).set(uid, { until: seconds() + RESULT_LIFETIME, told });
}

/** Deletes the stored result once the client has received it. To be called right after sending the result. */
export function dropEndAfterDelivery(hall: HallServer, uid: number): void {
  const end = unseenEnds(hall).get(uid);
  linksOf(hall)
    .inside.get(uid)
    ?.receipts.afterDelivery(() => {
      if (unseenEnds(hall).get(uid) === end) unseenEnds(hall).delete(uid);
    });
}

export function endFor(hall: HallServer, uid: number): readonly BattleMessage[] {
  const end = unseenEnds(hall).get(uid);
  return end && end.until > seconds() ? end.told : [];
}
