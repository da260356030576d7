import type { Picture } from '../../../engine/Picture.ts';
import { drawBox } from '../brush.ts';
import { GOLD } from '../palette.ts';
import { skin } from '../skin.ts';

/** A golden glow around the panel of the player in turn, or around another highlighted element. */
export const litPanel = (): Picture =>
  skin('seat in turn', () => ({
    width: 80,
    height: 60,
    shadow: [14, 14, 14],
    border: 26,
    paint: (canvas, width, height) => {
      // A wide, soft line for the glow, and a thin bright one in it.
      drawBox(canvas, 0, 0, width, height, 18, GOLD[1], { line: 9, blur: 8, alpha: 0.8 });
      drawBox(canvas, 1.5, 1.5, width - 3, height - 3, 17, GOLD[0], { line: 3 });
    },
  }));
