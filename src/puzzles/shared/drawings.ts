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

/** The center and radius of the stopwatch. */
const WATCH = { x: PICTURE_SIZE / 2, y: PICTURE_SIZE / 2 + 10, radius: 62 };

function paintStopwatch(canvas: Canvas): void {
  const { x, y, radius } = WATCH;
  const goldGradient = verticalGradient(...GOLD.slice(0, 4));
  const top = y - radius;

  // The button on top of the stopwatch, and its stem.
  drawBox(canvas, x - 15, top - 22, 30, 14, 5, goldGradient);
  // The stem reaches from y = 16 to y = 32. It overlaps the button above and the watch below,
  // which starts at y = 28, so no gap shows.
  drawBox(canvas, x - 7, top - 12, 14, 16, 2, GOLD[3]);

  const shadowStyle = { alpha: 0.4, blur: 4 };
  drawDisc(canvas, x, y + 5, radius, PLUM, shadowStyle);
  // Each smaller disc leaves a ring of the one before it: radius 62, then 59.5, then 50 for the
  // face.
  drawDisc(canvas, x, y, radius, GOLD[4]);
  drawDisc(canvas, x, y, radius - 2.5, goldGradient);
  drawDisc(canvas, x, y, radius - 12, radialGradient([0.5, 0.4, 0.7], '#FFFDF4', '#F3E2BE'));
  drawHourMarks(canvas);
  drawHand(canvas, 0, 33, '#6E1420');
  drawHand(canvas, 115, 25, '#C2352A');
  drawDisc(canvas, x, y, 6, GOLD[4]);
}

function drawHourMarks(canvas: Canvas): void {
  const markDistance = 41;
  for (let hour = 0; hour < 12; hour++) {
    const angle = (hour * Math.PI) / 6;
    const isQuarter = hour % 3 === 0;
    // Angle 0 is at the top, and y grows downwards, hence the minus. Hour 3 gives a quarter turn
    // and the point (121, 90).
    const [markX, markY] = [WATCH.x + markDistance * Math.sin(angle), WATCH.y - markDistance * Math.cos(angle)];
    drawDisc(canvas, markX, markY, isQuarter ? 3.6 : 2, GOLD[4]);
  }
}

function drawHand(canvas: Canvas, degrees: number, length: number, color: string): void {
  canvas.save();
  canvas.translate(WATCH.x, WATCH.y);
  canvas.rotate((degrees * Math.PI) / 180);
  // The hand points up from the origin, which is now the watch's center, and its tail reaches 6
  // past it.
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
  // Drawn last, so that the chest covers the bolts behind it.
  canvas.drawImage(chest!, 12, 28, 136, 136);
}
