import type { HallServer } from '../HallServer.ts';
import { seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import type { Said } from './words.ts';

/** Seconds. */
const SOON = 300;

/** How a hand has ended while its player's line was cut: he sees it when he is back soon. */
const unseenEnds = perHall(() => new Map<number, { until: number; told: readonly Said[] }>());

export function keepEnd(hall: HallServer, uid: number, told: readonly Said[]): void {
  unseenEnds(hall).set(uid, { until: seconds() + SOON, told });
}

export function takeEnd(hall: HallServer, uid: number): readonly Said[] {
  const end = unseenEnds(hall).get(uid);
  unseenEnds(hall).delete(uid);
  return end && end.until > seconds() ? end.told : [];
}
