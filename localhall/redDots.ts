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

/**
 * Called after a login. No red-dot updates are sent until the client requests its red dots, because an update only
 * contains changes.
 */
export function forgetDots(hall: HallServer, { user_id }: Player): void {
  sentDotsIn(hall).delete(user_id);
  waitingIn(hall).delete(user_id);
}

/**
 * Called when the client requests its red dots. All counts in the client are 0 at this time, so they are sent in full
 * again.
 */
export function resetDots(hall: HallServer, { user_id }: Player): void {
  sentDotsIn(hall).set(user_id, {});
  waitingIn(hall).set(user_id, {});
}

/** Sends changes to red-dot counts, which the client adds to its own counts. */
export function pushDots(hall: HallServer, uid: number, module_id: number, updates: object): void {
  hall.push(uid, Hall.redDotsChanged, { module_id, data: JSON.stringify(updates) });
}

/**
 * Adds to the client's red-dot counts. Sends nothing between a login and the request for the red dots, because the reply
 * to that request contains the full counts.
 */
export function addToDots(hall: HallServer, { user_id }: Player, module_id: number, updates: Dots): void {
  const hasRequestedDots = sentDotsIn(hall).has(user_id);
  if (hasRequestedDots) pushDots(hall, user_id, module_id, updates);
}

/** Sends the player how these red-dot counts have changed since they were last sent. */
export function sendDots(hall: HallServer, { user_id }: Player, module_id: number, counts: Dots): void {
  const sentDots = sentDotsIn(hall).get(user_id);
  if (!sentDots) return;

  const lastCounts = sentDots[module_id] ?? {};
  sentDots[module_id] = { ...lastCounts, ...counts };

  const changes: Dots = {};
  for (const [dot, count] of Object.entries(counts)) {
    const change = count - (lastCounts[dot] ?? 0);
    if (change) changes[dot] = change;
  }

  if (Object.keys(changes).length) pushDots(hall, user_id, module_id, changes);
}

/** Number of rewards waiting in an activity, and the tab that lists it in the activity center. */
export interface WaitingRewards {
  act_id: number;
  page?: ActMainTagType;
  count: number;
}

/**
 * Subtracting this number resets a client's count to 0, because it is higher than any count, and counts never fall
 * below 0.
 */
const RESET_COUNT = 1000;

/** The red-dot module for each tab of the activity center. The last one is for activities without a tab. */
const TAB_MODULES: readonly { module: number; page?: ActMainTagType }[] = [
  { module: 4, page: ActMainTagType.Act },
  { module: 5, page: ActMainTagType.Welfare },
  { module: 6, page: ActMainTagType.Notice },
  { module: 7 },
];

/** Sends changes to the counts of activities, in one message for each tab. */
function pushWaiting(hall: HallServer, uid: number, changes: readonly WaitingRewards[]): void {
  for (const { module, page } of TAB_MODULES) {
    const changesInTab = changes.filter((activity) => activity.page === page);
    if (!changesInTab.length) continue;
    pushDots(hall, uid, module, {
      act_list: changesInTab.map(({ act_id }) => act_id),
      red_num: changesInTab.map(({ count }) => count),
    });
  }
}

/**
 * Tells the client how many new rewards are waiting in each activity. Claimed rewards aren't reported, because the
 * client subtracts them itself.
 */
export function sendWaitingDots(hall: HallServer, player: Player, waiting: readonly WaitingRewards[]): void {
  const knownCounts = waitingIn(hall).get(player.user_id);
  if (!knownCounts) return;

  const newRewards = waiting.map((activity) => {
    const knownCount = knownCounts[activity.act_id] ?? 0;
    return { ...activity, count: Math.max(0, activity.count - knownCount) };
  });

  // The first message also contains the counts of 0, because the client only changes counts that it has received.
  const changes = newRewards.filter(({ act_id, count }) => count || knownCounts[act_id] === undefined);
  pushWaiting(hall, player.user_id, changes);
  for (const activity of waiting) recordWaiting(hall, player, activity);
}

/**
 * Resets the client's counts for these activities before sending them again; otherwise rewards that the client still
 * counts would be added to them.
 */
export function resendWaitingDots(hall: HallServer, player: Player, waiting: readonly WaitingRewards[]): void {
  const knownCounts = waitingIn(hall).get(player.user_id);
  if (!knownCounts) return;

  const resets = waiting.map((activity) => ({ ...activity, count: -RESET_COUNT }));
  pushWaiting(hall, player.user_id, resets);

  for (const { act_id } of waiting) delete knownCounts[act_id];
  sendWaitingDots(hall, player, waiting);
}

/**
 * Records how many waiting rewards the client currently counts for an activity, whether the server sent this count or
 * the client computed it.
 */
export function recordWaiting(hall: HallServer, { user_id }: Player, { act_id, count }: WaitingRewards): void {
  const knownCounts = waitingIn(hall).get(user_id);
  if (knownCounts) knownCounts[act_id] = count;
}
