import type { Drawing } from '../../../engine/assets/pictures.ts';
import {
  begonia,
  box,
  type Canvas,
  disc,
  notchedRect,
  radialGradient,
  shape,
  verticalGradient,
} from '../../../ui/kit/brush.ts';
import { GOLD, PLUM, QUALITIES, type Quality } from '../../../ui/kit/palette.ts';

const STAR_QUALITIES: readonly Quality[] = ['plain', 'plain', 'rare', 'precious', 'heirloom'];
const [LEFT, WIDTH, TOP, HEIGHT] = [24, 80, 8, 110];

/** Path of a star centred on the given point. */
export function star(x: number, y: number, radius: number): string {
  const corners = Array.from({ length: 10 }, (_, at) => {
    const [turn, r] = [(at * Math.PI) / 5, at % 2 ? radius * 0.52 : radius];
    return `${x + r * Math.sin(turn)} ${y - r * Math.cos(turn)}`;
  });
  return `M${corners.join('L')}Z`;
}

export function paintStar(canvas: Canvas, x: number, y: number, radius: number): void {
  const area = [x - radius, y - radius, 2 * radius, 2 * radius] as const;
  shape(canvas, star(x, y, radius), area, GOLD[4], { line: radius * 0.5 });
  shape(canvas, star(x, y, radius * 0.94), area, verticalGradient(GOLD[0], GOLD[1], GOLD[2]));
}

/** Picture that stands for all cards with this number of stars. */
export const cardOfStars = (stars: number): Drawing => ({
  width: 128,
  height: 128,
  source: (canvas) => {
    const [light, main, deep, rim] = QUALITIES[STAR_QUALITIES[stars - 1] ?? 'plain'];
    box(canvas, LEFT + 2, TOP + 5, WIDTH, HEIGHT, 14, PLUM, { alpha: 0.35, blur: 3 });
    box(canvas, LEFT, TOP, WIDTH, HEIGHT, 14, rim);
    box(canvas, LEFT + 3, TOP + 3, WIDTH - 6, HEIGHT - 6, 11, verticalGradient(light, main, deep));
    shape(canvas, notchedRect(LEFT + 8, TOP + 8, WIDTH - 16, HEIGHT - 16, 7), [0, 0, 128, 128], '#ffffff', {
      line: 1.6,
      alpha: 0.8,
    });
    disc(canvas, 64, 52, 27, radialGradient([0.5, 0.5, 0.5], '#ffffff', light));
    shape(canvas, begonia(64, 52, 24), [40, 28, 48, 48], verticalGradient(main, deep));
    for (let at = 0; at < stars; at++) paintStar(canvas, 64 + (at - (stars - 1) / 2) * 14, 99, 7);
  },
});
