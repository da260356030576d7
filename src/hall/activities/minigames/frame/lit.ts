/*
 * Paints the golden light of a card and requests it from `skin` under a key with both sizes, so
 * each size has its own picture.
 */
import type { Picture } from '../../../../engine/Picture.ts';
import { drawBox } from '../../../../ui/kit/brush.ts';
import { GOLD } from '../../../../ui/kit/palette.ts';
import { skin } from '../../../../ui/kit/skin.ts';

/** A golden light around a card. */
export const cardGlow = (width: number, height: number): Picture =>
  skin(`lit card/${width}/${height}`, () => ({
    width,
    height,
    shadow: [14, 14, 14],
    paint: (canvas) => {
      // The blurred line comes first, so the crisp edge stays on top.
      drawBox(canvas, 0, 0, width, height, 16, GOLD[2], { line: 16, blur: 6, alpha: 0.9 });
      drawBox(canvas, 2, 2, width - 4, height - 4, 16, '#FFC23D', { alpha: 0.45 });
      drawBox(canvas, 2, 2, width - 4, height - 4, 16, GOLD[0], { line: 5 });
    },
  }));
