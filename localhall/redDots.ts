import { ActMainTagType } from '../src/core/constants/activityKinds.ts';
import { Push } from '../src/core/wire/pushes.ts';
import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';
import { perHall } from './perHall.ts';

type Dots = Record<string, number>;

/** By user id and module, what the player's client counts. */
const toldIn = perHall(() => new Map<number, Record<number, Dots>>());

/** By user id and activity, how much waits there as his client knows it. */
const waitingIn = perHall(() => new Map<number, Record<number, number>>());

/** A client that has signed in counts from 0, and wants to hear nothing before it has asked. */
export function forgetDots(hall: HallServer, { user_id }: Player): void {
  toldIn(hall).delete(user_id);
  waitingIn(hall).delete(user_id);
}

export function beginDots(hall: HallServer, { user_id }: Player): void {
  toldIn(hall).set(user_id, {});
  waitingIn(hall).set(user_id, {});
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

/** Rewards that wait in an activity, and its tag in the activity centre. */
export interface Waiting {
  act_id: number;
  page?: ActMainTagType;
  count: number;
}

/** More than a client counts of any activity. */
const ALL = 1000;

/** Under which activities are counted, by their tag in the centre. */
const MODULES = [
  [4, ActMainTagType.Act],
  [5, ActMainTagType.Welfare],
  [6, ActMainTagType.Notice],
  [7, undefined],
] as const;

function pushWaiting(hall: HallServer, uid: number, changes: readonly Waiting[]): void {
  for (const [module, page] of MODULES) {
    const here = changes.filter((one) => one.page === page && one.count);
    const dots = { act_list: here.map(({ act_id }) => act_id), red_num: here.map(({ count }) => count) };
    if (here.length) pushDots(hall, uid, module, dots);
  }
}

/** Tells what has come since. What is claimed the client takes off itself. */
export function tellWaiting(hall: HallServer, player: Player, waiting: readonly Waiting[]): void {
  const known = waitingIn(hall).get(player.user_id);
  if (!known) return;
  const more = waiting.map((one) => ({ ...one, count: Math.max(0, one.count - (known[one.act_id] ?? 0)) }));
  pushWaiting(hall, player.user_id, more);
  for (const one of waiting) noteWaiting(hall, player, one);
}

/** What is left of yesterday's would be counted twice. */
export function tellWaitingAnew(hall: HallServer, player: Player, waiting: readonly Waiting[]): void {
  const known = waitingIn(hall).get(player.user_id);
  if (!known) return;
  const counted = waiting.filter(({ act_id }) => known[act_id]);
  pushWaiting(
    hall,
    player.user_id,
    counted.map((one) => ({ ...one, count: -ALL })),
  );
  waitingIn(hall).set(player.user_id, {});
  tellWaiting(hall, player, waiting);
}

/** His client counts so many there, told or not. */
export function noteWaiting(hall: HallServer, { user_id }: Player, { act_id, count }: Waiting): void {
  const known = waitingIn(hall).get(user_id);
  if (known) known[act_id] = count;
}
