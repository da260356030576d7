/*
 * Paints the backgrounds behind goods and chooses their colors. `backgroundColorOf` picks a key of
 * `COLORS` for an item, and `goodsBackground` turns such a key into a picture of the wanted size.
 */
import { ItemType } from '../../core/constants/items.ts';
import type { Picture } from '../../engine/Picture.ts';
import { COINS, dressOf, type ItemRow } from '../../services/player/items.ts';
import { drawBox, drawShape, notchedRect, radialGradient } from '../../ui/kit/brush.ts';
import { skin } from '../../ui/kit/skin.ts';

const COLORS = {
  gold: ['#FFEFC4', '#F6D48C'],
  blue: ['#DDF1FF', '#9CD0F4'],
  jade: ['#E3F6E6', '#A5DDB8'],
  violet: ['#F1E2FF', '#CFA6F0'],
} as const;
export type GroundColor = keyof typeof COLORS;

export function goodsBackground(color: GroundColor, [width, height]: readonly [number, number]): Picture {
  // The key contains the color and both sizes, which is all that the painting depends on, so
  // different backgrounds don't share a key.
  return skin(`shop/ground/${color}/${width}/${height}`, () => ({
    width,
    height,
    paint: (canvas, w, h) => {
      drawBox(canvas, 0, 0, w, h, 12, radialGradient([0.5, 0.45, 0.75], '#FFFDF4', ...COLORS[color]));
      drawShape(canvas, notchedRect(5, 5, w - 10, h - 10, 7), [0, 0, w, h], '#ffffff', { line: 1.6, alpha: 0.8 });
    },
  }));
}

/**
 * Returns the background color for an item. Coins, skins, items shown in the bag and everything else have different
 * colors.
 */
export function backgroundColorOf(item: ItemRow | undefined): GroundColor {
  if (!item || item.itemId === COINS) return 'gold';
  // Checked before `showType`, so a skin that also has a `showType` is still violet.
  if (dressOf(item) || item.itemType === ItemType.DRESS) return 'violet';
  return item.showType ? 'jade' : 'blue';
}
