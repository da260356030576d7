import { arrived, missingBelow } from '../../engine/assets/expected.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { loadAhead } from './loadAhead.ts';

/** Milliseconds that a table may take to be drawn, and a hand in which the player may be in turn. */
const PATIENCE = { table: 15_000, hand: 5000 };

/** How many still want the picture of the loading to stay. */
const wanted = new WeakMap<object, number>();

/** The picture of the loading stays until all of this has come; nothing covers a table that is whole. */
async function coverUntil(loads: Promise<unknown>[], patience: number): Promise<void> {
  if (!loads.length) return;
  const cover = await hub.uiManager.getUiFrmPromise('UiHallLoading');
  if (!cover?.isValid) return;
  const count = (by: number) => wanted.set(cover, (wanted.get(cover) ?? 0) + by).get(cover);
  if (count(1) === 1) cover.show('努力加载中，请等待...');
  await arrived(loads, patience);
  if (!count(-1) && cover.isValid) cover.hide();
}

/** Without its ground a table is a black screen. */
export const coverUntilDrawn = (...roots: Node[]): Promise<void> =>
  coverUntil(roots.flatMap(missingBelow), PATIENCE.table);

/** Who comes back is in the middle of a hand: before his time he sees tiles, buttons and players. */
export async function coverUntilLaid(desk: Node): Promise<void> {
  const [buttons, seats] = await Promise.all([loadAhead(), hub.uiManager.getUiFrmPromise('UiGameUser')]);
  if (!desk.isValid || !seats?.isValid) return;
  await coverUntil([...buttons, ...missingBelow(desk), ...missingBelow(seats.node)], PATIENCE.hand);
}
