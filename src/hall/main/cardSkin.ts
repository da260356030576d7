import type { Picture } from '../../engine/Picture.ts';
import {
  begonia,
  diagonalGradient,
  drawBox,
  drawDisc,
  drawShape,
  radialGradient,
  verticalGradient,
  withAlpha,
} from '../../ui/kit/brush.ts';
import { GOLD, PLUM } from '../../ui/kit/palette.ts';
import { skin } from '../../ui/kit/skin.ts';

/** Colors of a game's card from top to bottom, and of its name plate. */
export type CardColors = readonly [top: string, middle: string, bottom: string, plate: string];

/** The flowers on a game's card: their position as a fraction of its width and height, and their radius. */
const PETALS = [
  [0.1, 0.12, 26],
  [0.93, 0.2, 34],
  [0.02, 0.6, 30],
  [0.98, 0.66, 22],
] as const;

/** Texture of a game's card: a gold rim, soft light behind the picture, and a dark plate for the name. */
export function cardSkin(colors: CardColors, width: number, height: number, plate: number): Picture {
  return skin(`card/${colors[1]}/${width}/${height}/${plate}`, () => ({
    width,
    height,
    shadow: [12, 4, 20],
    paint: (canvas) => {
      const r = 18;
      drawBox(canvas, 3, 11, width - 6, height - 6, r, PLUM, { alpha: 0.5, blur: 5 });
      drawBox(canvas, 0, 0, width, height, r, '#5A2208');
      drawBox(
        canvas,
        1.8,
        1.8,
        width - 3.6,
        height - 3.6,
        r - 1.8,
        diagonalGradient(GOLD[0], GOLD[1], GOLD[3], GOLD[1]),
      );

      const [x, y, w, h] = [5, 5, width - 10, height - 10];
      canvas.save();
      canvas.beginPath();
      canvas.roundRect(x, y, w, h, r - 5);
      canvas.clip();
      drawBox(canvas, x, y, w, h, 0, verticalGradient(colors[0], colors[1], colors[2]));

      const light = radialGradient(
        [0.5, 0.5, 0.5],
        [0, withAlpha('#FFF6D0', 0.75)],
        [0.45, withAlpha('#FFF0B8', 0.25)],
        [1, withAlpha('#FFF0B8', 0)],
      );
      drawDisc(canvas, width / 2, (height - plate) / 2, Math.max(width, height * 0.8) * 0.62, light);

      for (const [across, along, size] of PETALS) {
        drawShape(canvas, begonia(width * across, height * along, size), [x, y, w, h], '#ffffff', {
          line: 3,
          alpha: 0.16,
        });
      }

      if (plate) {
        const dark = verticalGradient([0, withAlpha(colors[3], 0)], [0.3, withAlpha(colors[3], 0.82)], [1, colors[3]]);
        drawBox(canvas, 0, height - plate, width, plate, 0, dark);
      }

      canvas.restore();
      drawBox(canvas, 6, 6, width - 12, height - 12, r - 6, '#ffffff', { alpha: 0.4, line: 1.6 });
    },
  }));
}

/** Green dot next to the number of players on a game's card. */
export function liveDot(): Picture {
  return skin('live dot', () => ({ width: 12, height: 12, paint: (canvas) => drawDisc(canvas, 6, 6, 5.5, '#6BF0A8') }));
}

/** Texture of the lacquer strip along the lower edge of the hall. */
export function barSkin(): Picture {
  return skin('hall bar', () => ({
    width: 44,
    height: 112,
    paint: (canvas) => {
      drawBox(canvas, 0, 0, 44, 112, 0, verticalGradient('#8E1A24', '#4E0A18', '#2C0612'));
      drawShape(canvas, begonia(22, 50, 19), [0, 0, 44, 112], '#FFD98A', { line: 2.4, alpha: 0.09 });
      drawBox(canvas, 0, 0, 44, 5, 0, verticalGradient(GOLD[0], GOLD[2], GOLD[3]));
      drawBox(canvas, 0, 8, 44, 1.5, 0, '#FFD98A', { alpha: 0.35 });
    },
  }));
}
