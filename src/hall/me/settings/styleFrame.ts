/*
 * Paints from back to front: a dark line under a thinner light one, then a disc in the lower right
 * corner that carries the tick.
 */
import type { Picture } from '../../../engine/Picture.ts';
import { drawBox, drawDisc, drawShape, verticalGradient } from '../../../ui/kit/brush.ts';
import { skin } from '../../../ui/kit/skin.ts';

/** Frame around the selected style: a gold line and a tick. */
export const styleFrame = (): Picture =>
  skin('style/chosen', () => ({
    width: 140,
    height: 92,
    paint: (canvas, w, h) => {
      drawBox(canvas, 2, 2, w - 4, h - 4, 15, '#D9831A', { line: 4 });
      drawBox(canvas, 2, 2, w - 4, h - 4, 15, '#FFE27A', { line: 2 });
      drawDisc(canvas, w - 18, h - 18, 15, '#0A4A3B');
      drawDisc(canvas, w - 18, h - 18, 13, verticalGradient('#8BEBB5', '#1E9E70'));
      // At 140 by 92, the tick runs from (115, 74) down to (120, 80) and up to (130, 69), inside
      // the disc.
      drawShape(canvas, `M${w - 25} ${h - 18}l5 6l10 -11`, [0, 0, w, h], '#ffffff', { line: 4 });
    },
  }));
