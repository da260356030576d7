import { registerPictures } from '../../engine/assets/pictures.ts';
import { type Canvas, drawBox, drawDisc, radialGradient, verticalGradient, withAlpha } from '../../ui/kit/brush.ts';
import { drawGoldText } from '../../ui/kit/goldWords.ts';

const [WIDTH, HEIGHT] = [860, 500];
const OUTLINE_COLOR = '#14503A';
/** Drawings that make up the banner, with their position and size, from back to front. */
const DRAWINGS = [
  { name: 'town-tower', x: 36, y: 150, size: 230 },
  { name: 'town-market', x: 594, y: 158, size: 230 },
  { name: 'town-temple', x: 268, y: 96, size: 324 },
  { name: 'rank-7-king', x: 90, y: 322, size: 150 },
];

/** Banner in the activity center that opens the ranking of the towns. */
registerPictures({
  'town://banner': {
    width: WIDTH,
    height: HEIGHT,
    source: { files: DRAWINGS.map(({ name }) => `/art/${name}.svg`), paint: paintBanner },
  },
});

/** `loadedImages` has the images of `DRAWINGS`, in the same order. */
function paintBanner(canvas: Canvas, loadedImages: readonly CanvasImageSource[]): void {
  const [centerX, centerY] = [WIDTH / 2, HEIGHT / 2];
  const skyAndMeadow = verticalGradient('#8FD8F4', '#D9F4DC', '#8CCF96');
  const glow = radialGradient([0.5, 0.5, 0.5], withAlpha('#FFF3C4', 0.9), withAlpha('#FFF3C4', 0));
  drawBox(canvas, 0, 0, WIDTH, HEIGHT, 0, skyAndMeadow);
  drawDisc(canvas, centerX, centerY, 330, glow);

  for (const [index, { x, y, size }] of DRAWINGS.entries()) {
    const image = loadedImages[index];
    if (image) canvas.drawImage(image, x, y, size, size);
  }

  drawGoldText(canvas, '小镇排行榜', centerX, 74, 76, OUTLINE_COLOR);
}
