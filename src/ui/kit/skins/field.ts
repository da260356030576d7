import type { Picture } from '../../../engine/Picture.ts';
import { drawBox, verticalGradient } from '../brush.ts';
import { GOLD, PLUM } from '../palette.ts';
import { skin } from '../skin.ts';
import { CLOTHS, type ClothName } from '../styles.ts';

/** A sunken field of cloth on which tiles lie. */
export const fieldPicture = (name: ClothName): Picture =>
  skin(`field/${name}`, () => ({
    width: 60,
    height: 60,
    shadow: [4, 2, 8],
    border: 24,
    paint: (canvas, w, h) => {
      const [, , outerColor, edgeColor] = CLOTHS[name];
      // The shadow, a golden rim, the dark edge of the cloth, and the cloth.
      drawBox(canvas, 0, 3, w, h, 18, PLUM, { alpha: 0.45, blur: 3 });
      drawBox(canvas, 0, 0, w, h, 18, verticalGradient(GOLD[1], GOLD[3]));
      drawBox(canvas, 2, 2, w - 4, h - 4, 16, edgeColor);
      drawBox(canvas, 4, 4, w - 8, h - 8, 14, verticalGradient(edgeColor, outerColor));
    },
  }));
