import { D } from '../../core/config/D.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';

/** An item's picture, wherever it lies; what the sprite shows stays until it has come. False where there is none. */
export const showItemIcon = (sprite: Sprite, item: number): Promise<boolean> =>
  hub.util_ui.setStatic(sprite, { url: D.itemList[item]?.itemIcon });
