import type { Picture } from '../../engine/Picture.ts';
import {
  begonia,
  type Canvas,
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

const CORNER_RADIUS = 18;

/**
 * Texture of a game's card: a gold rim, soft light behind the picture, and a dark plate for the name. `plate` is the
 * plate's height; 0 for none.
 */
export function cardSkin(colors: CardColors, width: number, height: number, plate: number): Picture {
  const paint = (canvas: Canvas) => {
    drawRim(canvas, width, height);

    // Clip everything inside the rim, so that the flowers and the plate end at its rounded corners.
    const inside = [5, 5, width - 10, height - 10] as const;
    canvas.save();
    canvas.beginPath();
    canvas.roundRect(...inside, CORNER_RADIUS - 5);
    canvas.clip();

    drawBox(canvas, ...inside, 0, verticalGradient(colors[0], colors[1], colors[2]));
    drawLight(canvas, width, height, plate);

    for (const [across, along, size] of PETALS) {
      const flower = begonia(width * across, height * along, size);
      drawShape(canvas, flower, inside, '#ffffff', { line: 3, alpha: 0.16 });
    }

    if (plate) drawPlate(canvas, width, height, plate, colors[3]);
    canvas.restore();

    // A thin white line along the rim
    drawBox(canvas, 6, 6, width - 12, height - 12, CORNER_RADIUS - 6, '#ffffff', { alpha: 0.4, line: 1.6 });
  };

  return skin(`card/${colors[1]}/${width}/${height}/${plate}`, () => ({ width, height, shadow: [12, 4, 20], paint }));
}

/** Draws the card's shadow, and its gold rim with a dark outline. */
function drawRim(canvas: Canvas, width: number, height: number): void {
  const outline = 1.8;
  const gold = diagonalGradient(GOLD[0], GOLD[1], GOLD[3], GOLD[1]);

  drawBox(canvas, 3, 11, width - 6, height - 6, CORNER_RADIUS, PLUM, { alpha: 0.5, blur: 5 });
  drawBox(canvas, 0, 0, width, height, CORNER_RADIUS, '#5A2208');
  drawBox(canvas, outline, outline, width - 2 * outline, height - 2 * outline, CORNER_RADIUS - outline, gold);
}

/** Draws the plate for the name along the lower edge. Its color fades in from the top. */
function drawPlate(canvas: Canvas, width: number, height: number, plate: number, color: string): void {
  const fadingIn = verticalGradient([0, withAlpha(color, 0)], [0.3, withAlpha(color, 0.82)], [1, color]);
  drawBox(canvas, 0, height - plate, width, plate, 0, fadingIn);
}

/** Draws a soft light in the middle of the area above the name plate. */
function drawLight(canvas: Canvas, width: number, height: number, plate: number): void {
  const light = radialGradient(
    [0.5, 0.5, 0.5],
    [0, withAlpha('#FFF6D0', 0.75)],
    [0.45, withAlpha('#FFF0B8', 0.25)],
    [1, withAlpha('#FFF0B8', 0)],
  );
  const radius = Math.max(width, height * 0.8) * 0.62;
  drawDisc(canvas, width / 2, (height - plate) / 2, radius, light);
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
