import { D } from '../../core/config/D.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';

/**
 * Shows an item's picture, local or remote. Until it has loaded, the sprite stays empty, because a reused one would show
 * the previous item. Returns false if the picture can't be loaded or is no longer needed.
 */
export const showItemIcon = (sprite: Sprite, item: number): Promise<boolean> =>
  hub.util_ui.setStatic(sprite, { url: D.itemList[item]?.itemIcon }, null);
