import { globalData } from '../../core/state/GlobalData.ts';
import { awaited, missingBelow } from '../../engine/assets/expected.ts';
import { findPicture } from '../../engine/assets/pictures.ts';
import { hub } from '../../hub.ts';
import { FLAT_TILES } from '../../ui/kit/elements/tiles.ts';
import { make } from '../../ui/kit/layout.ts';
import { OUTCOMES } from '../screens/outcome.ts';
import { PASSING_SIGNS } from '../screens/winSigns.ts';
import { winEffectOf } from '../shows/dressedCalls.ts';

/** A win must not wait for its button, and what is called out is gone after a second: they come before the first offer. */
export async function loadAhead(): Promise<Promise<unknown>[]> {
  const hasPanel = !globalData.getMjconfig()?.table?.isWithoutTiles;
  const panel = hasPanel ? await hub.uiManager.getUiFrmPromise('UiGameOper') : null;
  // The faces of flat tiles are those of the table: only what they lie on has yet to come.
  const tiles = hasPanel ? [`${FLAT_TILES}/bg`, `${FLAT_TILES}/bg_bk`] : [];
  const addresses = [...tiles, ...(panel?.pictures ?? []), ...OUTCOMES, ...PASSING_SIGNS];
  return awaited(...addresses.flatMap((address) => findPicture(address) ?? []));
}

/** What the win of each player brings with it, as he has dressed it: asked for when it is known who plays. */
export function loadWins(): void {
  for (const view of [0, 1, 2, 3]) {
    const win = winEffectOf(view);
    if (!win) continue;
    const node = make(win.effect);
    missingBelow(node);
    node.destroy();
  }
}
