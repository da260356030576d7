/*
 * Paints a golden ring from two concentric outlines, a wide blurred one for the glow and a thin
 * sharp one over it.
 */
import type { Picture } from '../../../engine/Picture.ts';
import { drawBox } from '../../../ui/kit/brush.ts';
import { GOLD } from '../../../ui/kit/palette.ts';
import { skin } from '../../../ui/kit/skin.ts';

/** Glowing ring for round controls. */
export const litRing = (): Picture =>
  skin('lit ring', () => ({
    width: 120,
    height: 120,
    shadow: [14, 14, 14],
    paint: (canvas, width, height) => {
      drawBox(canvas, 0, 0, width, height, width / 2, GOLD[1], { line: 9, blur: 8, alpha: 0.8 });
      // The inset of 1.5 is half the line width of 3. At a width of 120, the box is 117 wide with
      // radius 58.5, so it is still a circle.
      drawBox(canvas, 1.5, 1.5, width - 3, height - 3, width / 2 - 1.5, GOLD[0], { line: 3 });
    },
  }));
