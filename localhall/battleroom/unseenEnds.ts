import type { HallServer } from '../HallServer.ts';
import { seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { linksOf } from './links.ts';
import type { Said } from './words.ts';

/** Seconds. */
const SOON = 300;

/** How hands have ended for players who may not have heard it: one whose line was cut sees it when he is back soon. */
const unseenEnds = perHall(() => new Map<number, { until: number; told: readonly Said[] }>());

export function keepEnd(hall: HallServer, uid: number, told: readonly Said[]): void {
  unseenEnds(hall).set(uid, { until: seconds() + SOON, told });
}

/** To be called when the end has just been told: it is kept until that has arrived. */
export function dropEndWhenHeard(hall: HallServer, uid: number): void {
  const end = unseenEnds(hall).get(uid);
  linksOf(hall)
    .inside.get(uid)
    ?.receipts.whenHeard(() => {
      if (unseenEnds(hall).get(uid) === end) unseenEnds(hall).delete(uid);
    });
}

export function endFor(hall: HallServer, uid: number): readonly Said[] {
  const end = unseenEnds(hall).get(uid);
  return end && end.until > seconds() ? end.told : [];
}
