import { loadBeforeMusic } from '../../engine/assets/importDownloaded.ts';
import { loadsBelow, waitForLoads } from '../../engine/assets/preloading.ts';
import type { Node } from '../../engine/Node.ts';
import type { UiHallLoading } from '../../hall/rooms/matching/UiHallLoading.ts';
import { hub } from '../../hub.ts';
import { preloadTableImages } from './loadAhead.ts';

/**
 * Maximum time to wait for a table to load, in milliseconds. It is shorter during a hand, because it may be the
 * player's turn.
 */
const TIMEOUTS = { table: 15_000, hand: 5000 };
/** How long music and effects wait for a table's pictures at most, in milliseconds. Some may be missing on the server. */
const SOUND_DELAY = 30_000;

/** For each loading screen, the number of callers that still need it. */
const callerCounts = new WeakMap<UiHallLoading, number>();

function changeCallerCount(loadingScreen: UiHallLoading, difference: number): number {
  const count = (callerCounts.get(loadingScreen) ?? 0) + difference;
  callerCounts.set(loadingScreen, count);
  return count;
}

/**
 * Shows the loading screen until everything in `loads` has arrived, or `timeout` milliseconds have passed. Does nothing
 * if nothing is missing.
 */
async function coverUntil(loads: Promise<unknown>[], timeout: number): Promise<void> {
  if (!loads.length) return;

  // On a slow connection, the table's music alone takes 20 seconds.
  loadBeforeMusic(waitForLoads(loads, SOUND_DELAY));
  const loadingScreen = await hub.uiManager.getUiFrmPromise('UiHallLoading');
  if (!loadingScreen?.isValid) return;

  const isFirstCaller = changeCallerCount(loadingScreen, 1) === 1;
  if (isFirstCaller) loadingScreen.show('努力加载中，请等待...', true);

  await waitForLoads(loads, timeout);

  const isLastCaller = changeCallerCount(loadingScreen, -1) === 0;
  if (isLastCaller && loadingScreen.isValid) loadingScreen.hide();
}

/** Shows the loading screen until the table can be drawn, because a table without its background is a black screen. */
export const coverUntilDrawn = (...roots: Node[]): Promise<void> =>
  coverUntil(roots.flatMap(loadsBelow), TIMEOUTS.table);

/**
 * Shows the loading screen to a player who returns in the middle of a hand. They have to see tiles, buttons and players
 * before their time runs out.
 */
export async function coverUntilHandReady(desk: Node): Promise<void> {
  const [buttons, seats] = await Promise.all([preloadTableImages(), hub.uiManager.getUiFrmPromise('UiGameUser')]);
  if (!desk.isValid || !seats?.isValid) return;
  await coverUntil([...buttons, ...loadsBelow(desk), ...loadsBelow(seats.node)], TIMEOUTS.hand);
}
