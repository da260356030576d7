import { loadsSettled, missingBelow } from '../../engine/assets/preloading.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { loadAhead } from './loadAhead.ts';

/**
 * Maximum time to wait for a table to load, in milliseconds. It is shorter during a hand, because it may be the
 * player's turn.
 */
const PATIENCE = { table: 15_000, hand: 5000 };

/** How many callers still need the loading screen. */
const wanted = new WeakMap<object, number>();

/**
 * Shows the loading screen until everything in `loads` has arrived, or `patience` milliseconds have passed. Does
 * nothing if nothing is missing.
 */
async function coverUntil(loads: Promise<unknown>[], patience: number): Promise<void> {
  if (!loads.length) return;
  const cover = await hub.uiManager.getUiFrmPromise('UiHallLoading');
  if (!cover?.isValid) return;
  const count = (by: number) => wanted.set(cover, (wanted.get(cover) ?? 0) + by).get(cover);
  if (count(1) === 1) cover.show('努力加载中，请等待...');
  await loadsSettled(loads, patience);
  if (!count(-1) && cover.isValid) cover.hide();
}

/** Shows the loading screen until the table can be drawn, because a table without its background is a black screen. */
export const coverUntilDrawn = (...roots: Node[]): Promise<void> =>
  coverUntil(roots.flatMap(missingBelow), PATIENCE.table);

/**
 * Shows the loading screen to a player who returns in the middle of a hand. They have to see tiles, buttons and players
 * before their time runs out.
 */
export async function coverUntilLaid(desk: Node): Promise<void> {
  const [buttons, seats] = await Promise.all([loadAhead(), hub.uiManager.getUiFrmPromise('UiGameUser')]);
  if (!desk.isValid || !seats?.isValid) return;
  await coverUntil([...buttons, ...missingBelow(desk), ...missingBelow(seats.node)], PATIENCE.hand);
}
