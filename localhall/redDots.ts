import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';
import { perHall } from './perHall.ts';

const RED_POINTS = 11;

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

/** Tells what has changed: the client adds it to what it has. */
export function tellDots(hall: HallServer, { user_id }: Player, module_id: number, now: Dots): void {
  const told = toldIn(hall).get(user_id);
  if (!told) return;
  const before = told[module_id] ?? {};
  told[module_id] = now;
  const more = Object.entries(now).map(([dot, count]) => [dot, count - (before[dot] ?? 0)]);
  const changed = Object.fromEntries(more.filter(([, change]) => change));
  if (Object.keys(changed).length) hall.push(user_id, RED_POINTS, { module_id, data: JSON.stringify(changed) });
}
