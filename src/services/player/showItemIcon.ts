import { D } from '../../core/config/D.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';

/**
 * Shows an item's picture, local or remote. The sprite keeps its current picture until the new one has loaded. Returns
 * false if the picture can't be loaded or is no longer needed.
 */
export const showItemIcon = (sprite: Sprite, item: number): Promise<boolean> =>
  hub.util_ui.setStatic(sprite, { url: D.itemList[item]?.itemIcon });
