import type { Picture } from '../../../engine/Picture.ts';
import {
  begonia,
  type Canvas,
  diagonalGradient,
  drawBox,
  drawDisc,
  drawRays,
  drawShape,
  notchedRect,
  radialGradient,
  verticalGradient,
} from '../../../ui/kit/brush.ts';
import { GOLD, LINE, PAPER, PLUM } from '../../../ui/kit/palette.ts';
import { skin } from '../../../ui/kit/skin.ts';

export const CARD_SIZE = [200, 280] as const;
const [WIDTH, HEIGHT] = CARD_SIZE;
/** Area for the card's picture. */
const PICTURE_AREA = [13, 13, 174, 180] as const;
const [LEFT, TOP, PICTURE_WIDTH, PICTURE_HEIGHT] = PICTURE_AREA;
/** Length of the rays of light behind the picture, which reach its corners. */
const RAY_LENGTH = 200;

/**
 * Whether a card with this number of stars is golden. Golden cards have a golden frame and a light behind their
 * picture.
 */
export const isGolden = (stars: number): boolean => stars > 3;

/** Colors behind the picture, from its center outwards. The index is the number of stars minus 1. */
const BACKGROUNDS = [
  ['#F7FFF0', '#A8DDB0', '#4C9B78'],
  ['#F2FBFF', '#98CFF5', '#3B7FC4'],
  ['#FCF2FF', '#CC9EEE', '#7440B0'],
  ['#FFFCE4', '#FFD566', '#DC8114'],
  ['#FFF6C8', '#FF9C58', '#AE1F2A'],
] as const;

/** Front of a card without its picture. Cards with more stars have a finer frame. */
export const cardFrame = (stars: number): Picture =>
  skin(`town card/${stars}`, () => ({
    width: WIDTH,
    height: HEIGHT,
    shadow: [10, 4, 18],
    paint: (canvas) => {
      const golden = isGolden(stars);
      const frameColor = golden
        ? diagonalGradient(GOLD[0], GOLD[1], GOLD[2], GOLD[0], GOLD[3])
        : diagonalGradient('#F2FAFF', '#93C6F3', '#3C82CC');

      drawBox(canvas, 2, 8, WIDTH - 4, HEIGHT - 2, 20, PLUM, { alpha: 0.5, blur: 5 });
      drawBox(canvas, 0, 0, WIDTH, HEIGHT, 20, golden ? GOLD[4] : '#16407A');
      drawBox(canvas, 2.5, 2.5, WIDTH - 5, HEIGHT - 5, 17.5, frameColor);
      paintBackground(canvas, stars);
      if (!golden) return;

      for (const x of [14, WIDTH - 14]) for (const y of [14, HEIGHT - 14]) paintFlower(canvas, x, y);
    },
  }));

function paintBackground(canvas: Canvas, stars: number): void {
  const [light, main, deep] = BACKGROUNDS[stars - 1] ?? BACKGROUNDS[0];
  const centerX = LEFT + PICTURE_WIDTH / 2;
  const centerY = TOP + PICTURE_HEIGHT / 2;

  // Everything up to `restore` is only drawn inside the area, which has round corners.
  canvas.save();
  canvas.beginPath();
  canvas.roundRect(...PICTURE_AREA, 10);
  canvas.clip();
  drawBox(canvas, ...PICTURE_AREA, 0, radialGradient([0.5, 0.48, 0.62], light, main, deep));
  if (isGolden(stars)) drawRays(canvas, centerX, centerY, RAY_LENGTH, 0.26);
  else paintBegonias(canvas, centerX, centerY);

  // A bright floor, of which only the upper half is visible.
  drawDisc(canvas, centerX, TOP + PICTURE_HEIGHT + 14, 108, '#ffffff', { ry: 42, alpha: 0.42 });
  canvas.restore();

  paintOutlines(canvas, deep);
}

/** Draws two lines around the picture: a dark one at its edge, and inside it a white one with notched corners. */
function paintOutlines(canvas: Canvas, darkColor: string): void {
  drawBox(canvas, ...PICTURE_AREA, 10, darkColor, { line: 2 });
  const innerLine = notchedRect(LEFT + 6, TOP + 6, PICTURE_WIDTH - 12, PICTURE_HEIGHT - 12, 8);
  drawShape(canvas, innerLine, PICTURE_AREA, '#ffffff', { line: 1.6, alpha: 0.75 });
}

/** Draws the outlines of several begonia flowers around the given point, one inside the other. */
function paintBegonias(canvas: Canvas, x: number, y: number): void {
  for (const radius of [34, 68, 102, 136])
    drawShape(canvas, begonia(x, y, radius), PICTURE_AREA, '#ffffff', { line: 2, alpha: 0.3 });
}

function paintFlower(canvas: Canvas, x: number, y: number): void {
  const area = [x - 9, y - 9, 18, 18] as const;
  drawShape(canvas, begonia(x, y, 13), area, GOLD[4], { line: 3 });
  drawShape(canvas, begonia(x, y, 13), area, verticalGradient(GOLD[0], GOLD[1], GOLD[2]));
  drawDisc(canvas, x, y, 3, '#C4302C');
}

/** Strip of paper for the card's name. */
export const namePlate = (): Picture =>
  skin('town card/name', () => ({
    width: PICTURE_WIDTH,
    height: 66,
    paint: (canvas, w, h) => {
      drawBox(canvas, 0, 0, w, h, 10, LINE);
      drawBox(canvas, 1.5, 1.5, w - 3, h - 3, 8.5, verticalGradient(PAPER[0], PAPER[1]));
    },
  }));

/** Darkens a whole card. */
export const cardShade = (): Picture =>
  skin('town card/shade', () => ({
    width: WIDTH,
    height: HEIGHT,
    paint: (canvas, w, h) => drawBox(canvas, 0, 0, w, h, 20, '#12071F', { alpha: 0.62 }),
  }));
