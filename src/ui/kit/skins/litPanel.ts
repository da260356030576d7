import type { Picture } from '../../../engine/Picture.ts';
import { drawBox } from '../brush.ts';
import { GOLD } from '../palette.ts';
import { skin } from '../skin.ts';

type GlowColors = readonly [line: string, glow: string, ...others: string[]];

/** A glow around the panel of the player in turn, or around another highlighted element. It is golden by default. */
export const litPanel = ([lineColor, glowColor]: GlowColors = GOLD): Picture =>
  skin(`lit panel/${glowColor}`, () => ({
    width: 80,
    height: 60,
    shadow: [14, 14, 14],
    border: 26,
    paint: (canvas, width, height) => {
      // A wide, soft line for the glow, and a thin bright one in it.
      drawBox(canvas, 0, 0, width, height, 18, glowColor, { line: 9, blur: 8, alpha: 0.8 });
      drawBox(canvas, 1.5, 1.5, width - 3, height - 3, 17, lineColor, { line: 3 });
    },
  }));
