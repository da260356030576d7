/*
 * Draws gold stars and portrait cards that carry a row of them, entirely from canvas shapes. The
 * number of stars alone decides a card's colors and its row. The star's path and painting are also
 * used by the separate star rows, so a change to its proportions shows in both places.
 */
import type { Drawing } from '../../../engine/assets/pictures.ts';
import {
  begonia,
  type Canvas,
  drawBox,
  drawDisc,
  drawShape,
  notchedRect,
  radialGradient,
  verticalGradient,
} from '../../../ui/kit/brush.ts';
import { GOLD, PLUM, QUALITIES, type Quality } from '../../../ui/kit/palette.ts';

const STAR_QUALITIES: readonly Quality[] = ['plain', 'plain', 'rare', 'precious', 'heirloom'];
const [LEFT, WIDTH, TOP, HEIGHT] = [24, 80, 8, 110];

/** Path of a star centered on the given point. */
export function starPath(x: number, y: number, radius: number): string {
  const innerRadius = radius * 0.52;
  // Tips and inner corners alternate every 36 degrees. Index 0 has the angle 0, so the first tip
  // is at (x, y - radius), straight up.
  const corners = Array.from({ length: 10 }, (_, index) => {
    const angle = (index * Math.PI) / 5;
    const isTip = index % 2 === 0;
    const cornerRadius = isTip ? radius : innerRadius;
    return `${x + cornerRadius * Math.sin(angle)} ${y - cornerRadius * Math.cos(angle)}`;
  });

  return `M${corners.join('L')}Z`;
}

export function paintStar(canvas: Canvas, x: number, y: number, radius: number): void {
  const area = [x - radius, y - radius, 2 * radius, 2 * radius] as const;
  drawShape(canvas, starPath(x, y, radius), area, GOLD[4], { line: radius * 0.5 });
  drawShape(canvas, starPath(x, y, radius * 0.94), area, verticalGradient(GOLD[0], GOLD[1], GOLD[2]));
}

/** Picture that stands for all cards with this number of stars. */
export const cardOfStars = (stars: number): Drawing => ({
  width: 128,
  height: 128,
  source: (canvas) => {
    // One and two stars share the plain colors. A count outside 1 to 5 finds no entry and falls
    // back to 'plain' too.
    const [light, main, deep, rim] = QUALITIES[STAR_QUALITIES[stars - 1] ?? 'plain'];
    drawBox(canvas, LEFT + 2, TOP + 5, WIDTH, HEIGHT, 14, PLUM, { alpha: 0.35, blur: 3 });
    drawBox(canvas, LEFT, TOP, WIDTH, HEIGHT, 14, rim);
    drawBox(canvas, LEFT + 3, TOP + 3, WIDTH - 6, HEIGHT - 6, 11, verticalGradient(light, main, deep));
    drawShape(canvas, notchedRect(LEFT + 8, TOP + 8, WIDTH - 16, HEIGHT - 16, 7), [0, 0, 128, 128], '#ffffff', {
      line: 1.6,
      alpha: 0.8,
    });

    drawDisc(canvas, 64, 52, 27, radialGradient([0.5, 0.5, 0.5], '#ffffff', light));
    drawShape(canvas, begonia(64, 52, 24), [40, 28, 48, 48], verticalGradient(main, deep));

    // A centered row of stars.
    const middleIndex = (stars - 1) / 2;
    // Neighbors are 14 apart around x = 64: three stars have the middle index 1 and land at 50, 64
    // and 78, two stars at 57 and 71.
    for (let index = 0; index < stars; index++) paintStar(canvas, 64 + (index - middleIndex) * 14, 99, 7);
  },
});
