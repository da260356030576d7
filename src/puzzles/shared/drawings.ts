import { registerPictures } from '../../engine/assets/pictures.ts';
import { type Canvas, drawBox, drawDisc, radialGradient, verticalGradient } from '../../ui/kit/brush.ts';
import { GOLD, PLUM } from '../../ui/kit/palette.ts';

const PICTURE_SIZE = 160;
const BOLT_FILE = '/art/item-energy.svg';

registerPictures({
  'puzzles://stopwatch': { width: PICTURE_SIZE, height: PICTURE_SIZE, source: paintStopwatch },
  'puzzles://stamina-few': {
    width: PICTURE_SIZE,
    height: PICTURE_SIZE,
    source: { files: [BOLT_FILE], paint: paintFew },
  },
  'puzzles://stamina-chest': {
    width: PICTURE_SIZE,
    height: PICTURE_SIZE,
    source: { files: [BOLT_FILE, '/art/item-box-closed.svg'], paint: paintChest },
  },
});

function paintStopwatch(canvas: Canvas): void {
  const [x, y, radius] = [PICTURE_SIZE / 2, PICTURE_SIZE / 2 + 10, 62];
  drawBox(canvas, x - 15, y - radius - 22, 30, 14, 5, verticalGradient(...GOLD.slice(0, 4)));
  drawBox(canvas, x - 7, y - radius - 12, 14, 16, 2, GOLD[3]);
  drawDisc(canvas, x, y + 5, radius, PLUM, { alpha: 0.4, blur: 4 });
  drawDisc(canvas, x, y, radius, GOLD[4]);
  drawDisc(canvas, x, y, radius - 2.5, verticalGradient(...GOLD.slice(0, 4)));
  drawDisc(canvas, x, y, radius - 12, radialGradient([0.5, 0.4, 0.7], '#FFFDF4', '#F3E2BE'));
  for (let hour = 0; hour < 12; hour++) {
    const angle = (hour * Math.PI) / 6;
    drawDisc(canvas, x + 41 * Math.sin(angle), y - 41 * Math.cos(angle), hour % 3 ? 2 : 3.6, GOLD[4]);
  }
  drawHand(canvas, x, y, 0, 33, '#6E1420');
  drawHand(canvas, x, y, 115, 25, '#C2352A');
  drawDisc(canvas, x, y, 6, GOLD[4]);
}

function drawHand(canvas: Canvas, x: number, y: number, degrees: number, length: number, color: string): void {
  canvas.save();
  canvas.translate(x, y);
  canvas.rotate((degrees * Math.PI) / 180);
  drawBox(canvas, -3.5, -length, 7, length + 6, 3.5, color);
  canvas.restore();
}

/** Draws the lightning bolts from back to front. */
function drawBolts(
  canvas: Canvas,
  bolt: CanvasImageSource,
  places: readonly [x: number, y: number, size: number][],
): void {
  for (const [x, y, size] of places) canvas.drawImage(bolt, x - size / 2, y - size / 2, size, size);
}

function paintFew(canvas: Canvas, [bolt]: readonly CanvasImageSource[]): void {
  drawBolts(canvas, bolt!, [
    [46, 72, 92],
    [114, 72, 92],
    [80, 88, 118],
  ]);
}

function paintChest(canvas: Canvas, [bolt, chest]: readonly CanvasImageSource[]): void {
  drawBolts(canvas, bolt!, [
    [44, 48, 76],
    [116, 48, 76],
    [80, 40, 84],
  ]);
  canvas.drawImage(chest!, 12, 28, 136, 136);
}
