import { Push } from '../src/core/wire/pushes.ts';
import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';
import { perHall } from './perHall.ts';

type Dots = Record<string, number>;

/** By user id and module, what the player's client counts. */
const toldIn = perHall(() => new Map<number, Record<number, Dots>>());

/** A client that has signed in counts from 0, and wants to hear nothing before it has asked. */
export function forgetDots(hall: HallServer, { user_id }: Player): void {
  toldIn(hall).delete(user_id);
}

export function beginDots(hall: HallServer, { user_id }: Player): void {
  toldIn(hall).set(user_id, {});
}

/** The client adds it to what it has. */
export function pushDots(hall: HallServer, uid: number, module_id: number, more: object): void {
  hall.push(uid, Push.RED_POINTS, { module_id, data: JSON.stringify(more) });
}

/** Tells what has changed. */
export function tellDots(hall: HallServer, { user_id }: Player, module_id: number, now: Dots): void {
  const told = toldIn(hall).get(user_id);
  if (!told) return;
  const before = told[module_id] ?? {};
  told[module_id] = now;
  const more = Object.entries(now).map(([dot, count]) => [dot, count - (before[dot] ?? 0)]);
  const changed = Object.fromEntries(more.filter(([, change]) => change));
  if (Object.keys(changed).length) pushDots(hall, user_id, module_id, changed);
}
