import { ActMainTagType } from '../src/core/constants/activityKinds.ts';
import { Hall } from '../src/core/wire/hallMessages.ts';
import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';
import { perHall } from './perHall.ts';

type Dots = Record<string, number>;

/** The red-dot counts that were last sent to each client, by user id and module. */
const sentDotsIn = perHall(() => new Map<number, Record<number, Dots>>());

/** Number of waiting rewards that each client knows of, by user id and activity. */
const waitingIn = perHall(() => new Map<number, Record<number, number>>());

/** Pauses red-dot updates after a login: the client counts from 0 and expects no updates before it requests them. */
export function forgetDots(hall: HallServer, { user_id }: Player): void {
  sentDotsIn(hall).delete(user_id);
  waitingIn(hall).delete(user_id);
}

export function resetDots(hall: HallServer, { user_id }: Player): void {
  sentDotsIn(hall).set(user_id, {});
  waitingIn(hall).set(user_id, {});
}

/** Sends changes to red-dot counts, which the client adds to its own counts. */
export function pushDots(hall: HallServer, uid: number, module_id: number, updates: object): void {
  hall.push(uid, Hall.redDotsChanged, { module_id, data: JSON.stringify(updates) });
}

/** Sends how the counts have changed since the last call. */
export function sendDots(hall: HallServer, { user_id }: Player, module_id: number, counts: Dots): void {
  const sentDots = sentDotsIn(hall).get(user_id);
  if (!sentDots) return;
  const lastCounts = sentDots[module_id] ?? {};
  sentDots[module_id] = counts;
  const updates = Object.entries(counts).map(([dot, count]) => [dot, count - (lastCounts[dot] ?? 0)]);
  const changed = Object.fromEntries(updates.filter(([, change]) => change));
  if (Object.keys(changed).length) pushDots(hall, user_id, module_id, changed);
}

/** Number of rewards waiting in an activity, and the tab that lists it in the activity centre. */
export interface WaitingRewards {
  act_id: number;
  page?: ActMainTagType;
  count: number;
}

/** Higher than any client's count for an activity, so subtracting it resets the count to 0. */
const RESET_COUNT = 1000;

/** Red-dot module that counts the activities of each tab in the activity centre; 7 is for those without a tab. */
const MODULES = [
  [4, ActMainTagType.Act],
  [5, ActMainTagType.Welfare],
  [6, ActMainTagType.Notice],
  [7, undefined],
] as const;

function pushWaiting(hall: HallServer, uid: number, changes: readonly WaitingRewards[]): void {
  for (const [module, page] of MODULES) {
    const inTab = changes.filter((activity) => activity.page === page && activity.count);
    const dots = { act_list: inTab.map(({ act_id }) => act_id), red_num: inTab.map(({ count }) => count) };
    if (inTab.length) pushDots(hall, uid, module, dots);
  }
}

/** Sends only increases, because the client subtracts claimed rewards itself. */
export function sendWaitingDots(hall: HallServer, player: Player, waiting: readonly WaitingRewards[]): void {
  const knownCounts = waitingIn(hall).get(player.user_id);
  if (!knownCounts) return;
  const updates = waiting.map((activity) => ({
    ...activity,
    count: Math.max(0, activity.count - (knownCounts[activity.act_id] ?? 0)),
  }));
  pushWaiting(hall, player.user_id, updates);
  for (const activity of waiting) recordWaiting(hall, player, activity);
}

/**
 * Resets the client's counts before sending all of them again; otherwise rewards left from yesterday would count twice.
 */
export function resendWaitingDots(hall: HallServer, player: Player, waiting: readonly WaitingRewards[]): void {
  const knownCounts = waitingIn(hall).get(player.user_id);
  if (!knownCounts) return;
  const counted = waiting.filter(({ act_id }) => knownCounts[act_id]);
  pushWaiting(
    hall,
    player.user_id,
    counted.map((activity) => ({ ...activity, count: -RESET_COUNT })),
  );
  waitingIn(hall).set(player.user_id, {});
  sendWaitingDots(hall, player, waiting);
}

/** Records the client's current count for an activity, whether the server sent it or the client counted it itself. */
export function recordWaiting(hall: HallServer, { user_id }: Player, { act_id, count }: WaitingRewards): void {
  const knownCounts = waitingIn(hall).get(user_id);
  if (knownCounts) knownCounts[act_id] = count;
}
