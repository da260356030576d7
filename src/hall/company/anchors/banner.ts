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
/** Color of the outline around the letters on the banner. */
const OUTLINE_COLOR = '#4A1458';
/** Portraits with their positions. The person in the middle is streaming, the others are watching. */
const PORTRAITS = [
  { name: 'face-02', x: 92, y: 356, radius: 58 },
  { name: 'face-03', x: 392, y: 372, radius: 52 },
  { name: 'face-06', x: 238, y: 268, radius: 118 },
];
const BLOSSOMS = [
  { x: 60, y: 70, size: 34 },
  { x: 430, y: 60, size: 44 },
  { x: 800, y: 420, size: 60 },
  { x: 520, y: 440, size: 30 },
];

/** The banner in the activity center that leads to the streamers' menu. */
registerPictures({
  'anchors://banner': {
    width: WIDTH,
    height: HEIGHT,
    source: { files: PORTRAITS.map(({ name }) => `/art/${name}.svg`), paint },
  },
});

/** Draws a portrait in a golden ring. If the picture is missing, only a golden disc is drawn. */
function drawPortrait(
  canvas: Canvas,
  portrait: CanvasImageSource | undefined,
  { x, y, radius }: (typeof PORTRAITS)[number],
): void {
  const ringRadius = radius + 8;
  drawDisc(canvas, x, y + 6, ringRadius, '#3A1440', { alpha: 0.35, blur: 6 });
  drawDisc(canvas, x, y, ringRadius, verticalGradient(...GOLD.slice(0, 4)));
  if (portrait) canvas.drawImage(portrait, x - radius, y - radius, 2 * radius, 2 * radius);
}

/** Paints the banner from back to front. Positions start at its upper left corner. */
function paint(canvas: Canvas, portraits: readonly CanvasImageSource[]): void {
  const area = [0, 0, WIDTH, HEIGHT] as const;

  // The background, with a soft light behind the portraits
  const light = radialGradient([0.5, 0.5, 0.5], withAlpha('#FFE9B0', 0.8), withAlpha('#FFE9B0', 0));
  drawBox(canvas, ...area, 0, verticalGradient('#7C4BC4', '#C65A92', '#F59A5C'));
  drawDisc(canvas, 238, 250, 330, light);

  for (const { x, y, size } of BLOSSOMS) {
    drawShape(canvas, begonia(x, y, size), area, '#ffffff', { line: 4, alpha: 0.22 });
  }

  for (const [index, place] of PORTRAITS.entries()) drawPortrait(canvas, portraits[index], place);

  // A thin frame inside the edges
  const frame = notchedRect(12, 12, WIDTH - 24, HEIGHT - 24, 16);
  drawShape(canvas, frame, area, '#FFF6D0', { line: 2, alpha: 0.6 });

  drawGoldText(canvas, '主播专区', 636, 180, 84, OUTLINE_COLOR);
  drawGoldText(canvas, '比赛 · 狙击 · 粉丝团', 636, 272, 34, OUTLINE_COLOR);
}
