import { type Drawing, registerPictures } from '../../../../engine/assets/pictures.ts';
import { begonia, drawBox, drawDisc, drawShape, radialGradient, verticalGradient } from '../../../../ui/kit/brush.ts';
import { GOLD, NIGHT } from '../../../../ui/kit/palette.ts';

const [WIDTH, HEIGHT] = [260, 130];
const FACE_SIZE = 96;
const FACE_X = 72;
const FLOWERS = [
  [136, 30],
  [236, 100],
] as const;
/** Light and main color of the glow around the card of a fan club. */
const GLOWS: Record<string, readonly [string, string] | undefined> = {
  red: ['#FFC9BE', '#F4503F'],
  jade: ['#C9FFDF', '#35BE87'],
  blue: ['#CDEBFF', '#4AA8EE'],
  violet: ['#F3DCFF', '#A96BEA'],
  gold: ['#FFF4C9', '#F5A623'],
};
const HEART = 'M0 22C-34 -2 -24 -26 -9 -24C-4 -23 -1 -19 0 -15C1 -19 4 -23 9 -24C24 -26 34 -2 0 22Z';

/**
 * The card of a fan club: its streamer's portrait and a heart in lights. Its name contains the color and the number of
 * the portrait, as in "fans_card://jade-4".
 */
function fanCardDrawing(name: string): Drawing | null {
  const [color = '', face = ''] = name.split('-');
  const glow = GLOWS[color];
  if (!glow || !/^\d+$/.test(face)) return null;

  const files = [`/art/face-${face.padStart(2, '0')}.svg`];
  const paint = (canvas: CanvasRenderingContext2D, [portrait]: readonly CanvasImageSource[]) =>
    paintCard(canvas, glow, portrait);
  return { width: WIDTH, height: HEIGHT, source: { files, paint } };
}

function paintCard(
  canvas: CanvasRenderingContext2D,
  [light, main]: readonly [string, string],
  portrait: CanvasImageSource | undefined,
): void {
  drawFrame(canvas, light, main);
  drawHeart(canvas, light, main);

  // The portrait in a golden ring, which is 3 units wide.
  const radius = FACE_SIZE / 2;
  const centerY = HEIGHT / 2;
  drawDisc(canvas, FACE_X, centerY, radius + 3, GOLD[1]);
  if (portrait) canvas.drawImage(portrait, FACE_X - radius, centerY - radius, FACE_SIZE, FACE_SIZE);
}

/** Draws a dark plate with a glowing edge and two small flowers. */
function drawFrame(canvas: CanvasRenderingContext2D, light: string, main: string): void {
  drawBox(canvas, 6, 6, WIDTH - 12, HEIGHT - 12, 34, main, { line: 9, alpha: 0.45, blur: 3 });
  drawBox(canvas, 8, 8, WIDTH - 16, HEIGHT - 16, 32, verticalGradient('#3A1F52', NIGHT));
  drawBox(canvas, 10, 10, WIDTH - 20, HEIGHT - 20, 30, verticalGradient(light, main), { line: 4 });
  for (const [x, y] of FLOWERS) drawShape(canvas, begonia(x, y, 8), [x - 8, y - 8, 16, 16], light, { alpha: 0.8 });
}

function drawHeart(canvas: CanvasRenderingContext2D, light: string, main: string): void {
  canvas.save();
  canvas.translate(186, HEIGHT / 2 + 2);
  canvas.scale(1.35, 1.35);
  drawShape(canvas, HEART, [-30, -26, 60, 50], main, { line: 8, alpha: 0.5, blur: 4 });
  drawShape(canvas, HEART, [-30, -26, 60, 50], radialGradient([0.4, 0.3, 0.7], '#ffffff', light, main));
  canvas.restore();
}

registerPictures({ 'fans_card://*': fanCardDrawing });
