import { registerPictures } from '../../../engine/assets/pictures.ts';
import {
  begonia,
  type Canvas,
  drawBox,
  drawDisc,
  drawShape,
  notchedRect,
  radialGradient,
  verticalGradient,
  withAlpha,
} from '../../../ui/kit/brush.ts';
import { drawGoldText } from '../../../ui/kit/goldWords.ts';
import { GOLD } from '../../../ui/kit/palette.ts';

const [WIDTH, HEIGHT] = [860, 500];
/** The colour around the letters. */
const OUTLINE_COLOR = '#4A1458';
/** Portraits with their positions. The person in the middle is streaming, the others are watching. */
const PORTRAITS = [
  ['face-02', 92, 356, 58],
  ['face-03', 392, 372, 52],
  ['face-06', 238, 268, 118],
] as const;

/** The banner in the activity centre that leads to everything about streamers. */
registerPictures({
  'anchors://banner': {
    width: WIDTH,
    height: HEIGHT,
    source: { files: PORTRAITS.map(([name]) => `/art/${name}.svg`), paint },
  },
});

function paint(canvas: Canvas, portraits: readonly CanvasImageSource[]): void {
  drawBox(canvas, 0, 0, WIDTH, HEIGHT, 0, verticalGradient('#7C4BC4', '#C65A92', '#F59A5C'));
  drawDisc(canvas, 238, 250, 330, radialGradient([0.5, 0.5, 0.5], withAlpha('#FFE9B0', 0.8), withAlpha('#FFE9B0', 0)));
  for (const [x, y, size] of [
    [60, 70, 34],
    [430, 60, 44],
    [800, 420, 60],
    [520, 440, 30],
  ] as const) {
    drawShape(canvas, begonia(x, y, size), [0, 0, WIDTH, HEIGHT], '#ffffff', { line: 4, alpha: 0.22 });
  }
  for (const [index, [, x, y, r]] of PORTRAITS.entries()) {
    drawDisc(canvas, x, y + 6, r + 8, '#3A1440', { alpha: 0.35, blur: 6 });
    drawDisc(canvas, x, y, r + 8, verticalGradient(...GOLD.slice(0, 4)));
    const portrait = portraits[index];
    if (portrait) canvas.drawImage(portrait, x - r, y - r, 2 * r, 2 * r);
  }
  drawShape(canvas, notchedRect(12, 12, WIDTH - 24, HEIGHT - 24, 16), [0, 0, WIDTH, HEIGHT], '#FFF6D0', {
    line: 2,
    alpha: 0.6,
  });
  drawGoldText(canvas, '主播专区', 636, 180, 84, OUTLINE_COLOR);
  drawGoldText(canvas, '比赛 · 狙击 · 粉丝团', 636, 272, 34, OUTLINE_COLOR);
}
