import { registerPictures } from '../../engine/assets/pictures.ts';
import { type Canvas, drawBox, drawDisc, radialGradient, verticalGradient, withAlpha } from '../../ui/kit/brush.ts';
import { drawGoldText } from '../../ui/kit/goldWords.ts';

const [WIDTH, HEIGHT] = [860, 500];
/** Outline colour of the letters. */
const OUTLINE_COLOR = '#14503A';
/** Drawings with their position and size, from back to front. */
const DRAWINGS = [
  ['town-tower', 36, 150, 230],
  ['town-market', 594, 158, 230],
  ['town-temple', 268, 96, 324],
  ['rank-7-king', 90, 322, 150],
] as const;

/** Banner in the activity centre that opens the ranking of the towns. */
registerPictures({
  'town://banner': {
    width: WIDTH,
    height: HEIGHT,
    source: { files: DRAWINGS.map(([name]) => `/art/${name}.svg`), paint },
  },
});

function paint(canvas: Canvas, drawings: readonly CanvasImageSource[]): void {
  drawBox(canvas, 0, 0, WIDTH, HEIGHT, 0, verticalGradient('#8FD8F4', '#D9F4DC', '#8CCF96'));
  drawDisc(canvas, 430, 250, 330, radialGradient([0.5, 0.5, 0.5], withAlpha('#FFF3C4', 0.9), withAlpha('#FFF3C4', 0)));
  for (const [index, [, x, y, size]] of DRAWINGS.entries()) {
    const drawing = drawings[index];
    if (drawing) canvas.drawImage(drawing, x, y, size, size);
  }
  drawGoldText(canvas, '小镇排行榜', 430, 74, 76, OUTLINE_COLOR);
}
