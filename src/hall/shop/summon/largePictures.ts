import { registerPictures } from '../../../engine/assets/pictures.ts';
import type { Picture } from '../../../engine/Picture.ts';
import { begonia, drawBox, drawShape, radialGradient, verticalGradient, withAlpha } from '../../../ui/kit/brush.ts';
import { GOLD, LACQUER } from '../../../ui/kit/palette.ts';
import { skin } from '../../../ui/kit/skin.ts';
import { BACKS, type BackName, CLOTHS, type ClothName } from '../../../ui/kit/styles.ts';

export const CLOTH_SIZE = [820, 500] as const;
export const BACK_SIZE = [150, 204] as const;

/** Picture of a table seen from above. */
function clothPicture(name: string): Picture | null {
  // The cast only satisfies the index type. A name taken from an address may match no cloth, which
  // is why the null check follows.
  const colors = CLOTHS[name as ClothName];
  if (!colors) return null;

  const [width, height] = CLOTH_SIZE;
  const felt = radialGradient([0.5, 0.45, 0.75], colors[0], colors[1], colors[3]);

  return skin(`summon/cloth/${name}`, () => ({
    width,
    height,
    shadow: [16, 8, 30],
    paint: (canvas, w, h) => {
      drawBox(canvas, 0, 0, w, h, 54, verticalGradient(LACQUER[0], LACQUER[2], LACQUER[3]));
      drawBox(canvas, 3, 3, w - 6, h - 6, 51, GOLD[1], { line: 3 });
      // An inset is subtracted twice from each side length to keep the box centered: at
      // `CLOTH_SIZE`, 26 leaves 768 x 448 of felt.
      drawBox(canvas, 26, 26, w - 52, h - 52, 32, felt);
      drawBox(canvas, 44, 44, w - 88, h - 88, 22, GOLD[1], { line: 2, alpha: 0.6 });
      drawShape(canvas, begonia(w / 2, h / 2, 92), [0, 0, w, h], withAlpha(GOLD[1], 0.4), { line: 3 });
    },
  }));
}

/** Picture of a tile lying face down. */
function backPicture(name: string): Picture | null {
  const colors = BACKS[name as BackName];
  if (!colors) return null;

  const [width, height] = BACK_SIZE;
  return skin(`summon/back/${name}`, () => ({
    width,
    height,
    shadow: [8, 5, 14],
    paint: (canvas, w, h) => {
      drawBox(canvas, 0, 0, w, h, 22, '#BE9C72');
      // Ends 16 short of the full height, so a strip of the darker box stays visible as the tile's
      // edge.
      drawBox(canvas, 0, 0, w, h - 16, 22, '#F7EBD2');
      drawBox(canvas, 4, 4, w - 8, h - 32, 19, verticalGradient(...colors));
      // Centered on the colored area, not on the tile: at a height of 204 that area runs from 4 to
      // 176, and (204 - 24) / 2 = 90 is its middle.
      drawShape(canvas, begonia(w / 2, (h - 24) / 2, 34), [0, 0, w, h], withAlpha('#ffffff', 0.55), { line: 4 });
    },
  }));
}

registerPictures({ 'hall_summon://cloth-*': clothPicture, 'hall_summon://back-*': backPicture });

/**
 * Address of the cloth picture for a table, given its model's name. Tables without a cloth of their own get the default
 * one.
 */
export function clothAddress(desk = ''): string {
  // Keeps what follows the last underscore, so `desk_a_lake` gives `lake`. Without an underscore,
  // `lastIndexOf` returns -1 and the whole name is kept.
  const name = desk.slice(desk.lastIndexOf('_') + 1);
  return `hall_summon://cloth-${name in CLOTHS ? name : 'lake'}`;
}

/**
 * Unlike `clothAddress`, this compares the whole name, so a prefix would lead to the default back.
 */
export const backAddress = (name = ''): string => `hall_summon://back-${name in BACKS ? name : 'jade'}`;
