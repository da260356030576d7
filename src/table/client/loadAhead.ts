import { globalData } from '../../core/state/GlobalData.ts';
import { findPicture } from '../../engine/assets/pictures.ts';
import { loadsBelow, preloadAssets } from '../../engine/assets/preloading.ts';
import { hub } from '../../hub.ts';
import { FLAT_TILES } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { OUTCOMES } from '../screens/outcome.ts';
import { BRIEF_SIGNS } from '../screens/winSigns.ts';
import { winEffectOf } from '../shows/dressedCalls.ts';

/** Loads the pictures with these addresses. Returns promises for those that aren't loaded yet. */
export const preloadPictures = (addresses: readonly string[]): Promise<unknown>[] =>
  preloadAssets(...addresses.flatMap((address) => findPicture(address) ?? []));

/**
 * Loads the images that must appear without delay: the buttons for moves, and announcements that disappear after a
 * second.
 */
export async function preloadTableImages(): Promise<Promise<unknown>[]> {
  const addresses = [...OUTCOMES, ...BRIEF_SIGNS];

  const hasTiles = !globalData.getMjconfig()?.table?.isNotMahjong;
  if (hasTiles) {
    const panel = await hub.uiManager.getUiFrmPromise('UiGameOper');
    const buttons = panel?.pictures ?? [];
    // Flat tiles show the same faces as the tiles on the table, so only their backgrounds have to be loaded.
    addresses.unshift(`${FLAT_TILES}/bg`, `${FLAT_TILES}/bg_bk`, ...buttons);
  }

  return preloadPictures(addresses);
}

/** Loads the win effect that each player has equipped, as soon as the players are known. */
export function preloadWinEffects(): void {
  for (const view of [0, 1, 2, 3]) {
    const win = winEffectOf(view);
    if (!win) continue;

    // The effect isn't shown. It is only built because `loadsBelow`, which starts to load its pictures, needs a node.
    const node = buildNode(win.effect);
    void loadsBelow(node);
    node.destroy();
  }
}
