import type { Picture } from '../../engine/Picture.ts';
import { drawBox } from '../../ui/kit/brush.ts';
import { GOLD } from '../../ui/kit/palette.ts';
import { skin } from '../../ui/kit/skin.ts';

/** Glowing frame around the cards of a bomb, strong enough to be seen on white cards. */
export const lightBox = (): Picture =>
  skin('cards of a bomb', () => ({
    width: 80,
    height: 80,
    shadow: [14, 14, 14],
    border: 28,
    paint: (canvas, width, height) => {
      drawBox(canvas, 0, 0, width, height, 18, GOLD[2], { line: 16, blur: 10 });
      drawBox(canvas, 2, 2, width - 4, height - 4, 17, GOLD[2], { line: 8 });
      drawBox(canvas, 2, 2, width - 4, height - 4, 17, GOLD[1], { line: 3 });
    },
  }));
