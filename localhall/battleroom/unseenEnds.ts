import type { BattleMessage } from '../../src/battleroom/net/schema.ts';
import type { HallServer } from '../HallServer.ts';
import { seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { linksOf } from './links.ts';

/** How long a result is stored, in seconds. */
const RESULT_LIFETIME = 300;

/** Results that players may not have received. Players who lost their connection see them if they return soon. */
const unseenResults = perHall(() => new Map<number, { until: number; told: readonly BattleMessage[] }>());

export function storeResult(hall: HallServer, uid: number, messages: readonly BattleMessage[]): void {
  unseenResults(hall).set(uid, { until: seconds() + RESULT_LIFETIME, told: messages });
}

/** Deletes the stored result once the client has received it. To be called right after sending the result. */
export function dropDeliveredResult(hall: HallServer, uid: number): void {
  const result = unseenResults(hall).get(uid);
  linksOf(hall)
    .inside.get(uid)
    ?.receipts.afterDelivery(() => {
      if (unseenResults(hall).get(uid) === result) unseenResults(hall).delete(uid);
    });
}

export function storedResultFor(hall: HallServer, uid: number): readonly BattleMessage[] {
  const result = unseenResults(hall).get(uid);
  return result && result.until > seconds() ? result.told : [];
}
