import type { Picture } from '../../../engine/Picture.ts';
import { type Canvas, drawBox, drawDisc, drawShape, verticalGradient, withAlpha } from '../brush.ts';
import { GOLD, JADE, PLATES, PLUM, type PlateColor } from '../palette.ts';
import { skin } from '../skin.ts';

/** Returns how much of a button's height its raised lower edge takes up. */
export const lowerEdgeHeight = (height: number): number => Math.round(Math.min(8, height * 0.1));

/** Background of a button, for any width. */
export function buttonPlate(color: PlateColor, height: number): Picture {
  const radius = Math.round(Math.min(26, height * 0.4));
  return skin(`button/${color}/${height}`, () => ({
    width: radius * 2 + 12,
    height,
    shadow: [8, 4, 14],
    border: [radius + 5, 0, radius + 5, 0],
    paint: (canvas, w, h) => paintPlate(canvas, w, h, radius, color),
  }));
}

/** Paints a button of the size `w` by `h`, whose corners have the radius `r`. */
function paintPlate(canvas: Canvas, w: number, h: number, r: number, color: PlateColor): void {
  const { face, lip: lowerEdgeColor, rim } = PLATES[color];
  const faceGradient = verticalGradient([0, face[0]], [0.22, face[1]], [1, face[2]]);
  const reflection = verticalGradient(withAlpha('#ffffff', 0.62), withAlpha('#ffffff', 0.1));
  const raisedHeight = h - lowerEdgeHeight(h);

  // The shadow, the rim, the lower edge, and the face above it.
  drawBox(canvas, 2, 7, w - 4, h - 2, r, PLUM, { alpha: 0.42, blur: 3 });
  drawBox(canvas, 0, 0, w, h, r, rim);
  drawBox(canvas, 2.5, 2.5, w - 5, h - 5, r - 2.5, lowerEdgeColor);
  drawBox(canvas, 2.5, 2.5, w - 5, raisedHeight - 5, r - 2.5, faceGradient);

  // A reflection on the upper part of the face, and a thin light line around the face.
  drawBox(canvas, 5, 4.5, w - 10, raisedHeight * 0.42, r - 5, reflection);
  drawBox(canvas, 3.7, 3.7, w - 7.4, raisedHeight - 7.4, r - 3.7, '#ffffff', { alpha: 0.38, line: 1.6 });
}

/** The round red button with a cross, for a window's corner. */
export function closeDisc(): Picture {
  return skin('close', () => ({ width: 60, height: 60, shadow: [6, 2, 12], paint: paintClose }));
}

/** Paints a red disc with a white cross in a golden ring. */
function paintClose(canvas: Canvas): void {
  // The center of the disc is at `r`, `r`.
  const r = 30;
  const [start, end] = [r - 8, r + 8];
  const cross = `M${start} ${start}L${end} ${end}M${end} ${start}L${start} ${end}`;
  const area = [start, start, 16, 16] as const;

  // The shadow, a golden ring with a dark rim, the red disc, and a reflection on it.
  drawDisc(canvas, r, r + 4, r, PLUM, { alpha: 0.45, blur: 3 });
  drawDisc(canvas, r, r, r, GOLD[4]);
  drawDisc(canvas, r, r, r - 2.5, verticalGradient(...GOLD.slice(0, 4)));
  drawDisc(canvas, r, r, r - 7, verticalGradient('#FF7C62', '#D42F2D', '#A81A24'));
  drawDisc(canvas, r, r * 0.62, r * 0.5, '#ffffff', { ry: r * 0.22, alpha: 0.35 });

  // The white cross has a dark outline.
  drawShape(canvas, cross, area, '#7C0F18', { line: r * 0.36 });
  drawShape(canvas, cross, area, '#ffffff', { line: r * 0.2 });
}

/** A dark red disc in a gold ring, as the background of a glyph or a small picture. */
export function roundPlate(size: number): Picture {
  return skin(`round/${size}`, () => ({
    width: size,
    height: size,
    shadow: [5, 2, 9],
    paint: (canvas) => {
      const r = size / 2;
      // The shadow, a golden ring with a dark rim, the red disc, and a reflection on it.
      drawDisc(canvas, r, r + 4, r, PLUM, { alpha: 0.5, blur: 3 });
      drawDisc(canvas, r, r, r, GOLD[4]);
      drawDisc(canvas, r, r, r - 1.8, verticalGradient(GOLD[0], GOLD[1], GOLD[3]));
      drawDisc(canvas, r, r, r - 4.6, verticalGradient('#8E1B2C', '#4E0B20'));
      drawDisc(canvas, r, r * 0.6, r * 0.52, '#ffffff', { ry: r * 0.24, alpha: 0.16 });
    },
  }));
}

/** The green disc with a plus that is shown next to a balance. */
export const plusDisc = (size: number): Picture =>
  jadeDisc('plus', size, (r) => `M${r * 0.55} ${r}h${r * 0.9}M${r} ${r * 0.55}v${r * 0.9}`);

/** A small green disc with a tick, for something found or done. */
export const tickDisc = (size: number): Picture =>
  jadeDisc('tick', size, (r) => `M${r * 0.56} ${r * 1.04}l${r * 0.3} ${r * 0.32}l${r * 0.58} ${r * -0.66}`);

/** Returns a green disc with a white sign. `signPath` returns the sign's SVG path for the radius of the disc. */
function jadeDisc(name: string, size: number, signPath: (r: number) => string): Picture {
  return skin(`${name}/${size}`, () => ({
    width: size,
    height: size + 3,
    paint: (canvas) => {
      const r = size / 2;
      const sign = signPath(r);
      const area = [0, 0, size, size] as const;

      // The lower edge, the green face, and the sign with a dark outline.
      drawDisc(canvas, r, r + 1.5, r, JADE[3]);
      drawDisc(canvas, r, r, r - 1, verticalGradient(...PLATES.jade.face));
      drawShape(canvas, sign, area, JADE[3], { line: r * 0.41, alpha: 0.5 });
      drawShape(canvas, sign, area, '#ffffff', { line: r * 0.26 });
    },
  }));
}
