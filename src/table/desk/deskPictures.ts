import type { Paint, Picture } from '../../engine/Picture.ts';
import { begonia } from '../../ui/kit/brush.ts';
import type { ClothColors } from '../../ui/kit/styles.ts';
import { CLOTH_HALF_WIDTH, RIM_WIDTH } from './measures.ts';

type Canvas = CanvasRenderingContext2D;
type Stops = readonly (readonly [at: number, color: string])[];

const createPicture = (address: string, width: number, height: number, source: Paint): Picture => ({
  address: `table ${address}`,
  width,
  height,
  source,
});

/** Fills the canvas with a gradient around a point. `canvasSize` is the length of the canvas's longer side. */
function paintGlow(
  canvas: Canvas,
  { x, y, reach }: { x: number; y: number; reach: number },
  stops: Stops,
  canvasSize: number,
  mode?: 'screen',
): void {
  const gradient = canvas.createRadialGradient(x, y, 0, x, y, reach);
  for (const [at, color] of stops) gradient.addColorStop(at, color);
  canvas.save();
  if (mode) canvas.globalCompositeOperation = mode;
  canvas.fillStyle = gradient;
  canvas.fillRect(0, 0, canvasSize, canvasSize);
  canvas.restore();
}

const flowerPath = (x: number, y: number, radius: number) => new Path2D(begonia(x, y, radius));

// ---- the cloth

const CLOTH_SIZE = 1365;
/** Pixels per unit of length in the cloth's pattern. The whole cloth is 2048 units wide. */
const UNIT = CLOTH_SIZE / 2048;

const cloths = new Map<ClothColors, Picture>();

/** Returns the picture of a cloth, which is created only once. */
export function clothPicture(colors: ClothColors): Picture {
  const existing = cloths.get(colors);
  if (existing) return existing;
  const created = createPicture(`cloth ${colors[0]}`, CLOTH_SIZE, CLOTH_SIZE, (canvas) => paintCloth(canvas, colors));
  cloths.set(colors, created);
  return created;
}

/** Width of the drawing in the middle of a cloth, as a fraction of the cloth's width. */
const DRAWING_PART = 0.44;

/** Returns the picture of a cloth with a drawing in the middle. */
export const clothWithDrawing = (colors: ClothColors, art: string): Picture => ({
  ...clothPicture(colors),
  address: `table cloth ${colors[0]} ${art}`,
  source: {
    files: [`/art/${art}.svg`],
    isSolid: true,
    paint: (canvas, [drawing]) => {
      paintCloth(canvas, colors);
      if (!drawing) return;

      const size = CLOTH_SIZE * DRAWING_PART;
      const margin = (CLOTH_SIZE - size) / 2;

      canvas.globalAlpha = 0.34;
      canvas.drawImage(drawing, margin, margin, size, size);
      canvas.globalAlpha = 1;
    },
  },
});

function paintCloth(canvas: Canvas, [inner, near, far, edge]: ClothColors): void {
  const middle = CLOTH_SIZE / 2;
  const background = [
    [0, inner],
    [0.38, near],
    [0.72, far],
    [1, edge],
  ] as const;

  paintGlow(canvas, { x: middle, y: middle, reach: CLOTH_SIZE * 0.74 }, background, CLOTH_SIZE);
  paintWeave(canvas);
  paintBorder(canvas, 62 * UNIT, 7 * UNIT, 'rgba(255, 205, 110, 0.62)');
  paintBorder(canvas, 82 * UNIT, 3 * UNIT, 'rgba(255, 205, 110, 0.34)');

  // Two large outlines of a flower with four petals around the middle of the cloth, one inside the other.
  for (const { radius, lineWidth, alpha } of [
    { radius: 700, lineWidth: 6, alpha: 0.2 },
    { radius: 676, lineWidth: 2.5, alpha: 0.16 },
  ]) {
    canvas.lineWidth = lineWidth * UNIT;
    canvas.strokeStyle = `rgba(255, 205, 110, ${alpha})`;
    canvas.stroke(flowerPath(middle, middle, radius * UNIT));
  }

  paintLanternLight(canvas);
  paintRimShadow(canvas);
}

/** Paints the woven pattern of the cloth: begonias in a slightly lighter color. */
function paintWeave(canvas: Canvas): void {
  const step = 128 * UNIT;
  canvas.lineWidth = 3 * UNIT;
  canvas.strokeStyle = 'rgba(190, 232, 255, 0.085)';
  canvas.fillStyle = 'rgba(190, 232, 255, 0.05)';

  for (let row = 0; row * step <= CLOTH_SIZE; row++) {
    for (let column = 0; column * step <= CLOTH_SIZE; column++) {
      // Every other row is shifted by half a step.
      const x = (column + (row % 2) / 2) * step;
      canvas.stroke(flowerPath(x, row * step, 44 * UNIT));
      canvas.fill(flowerPath(x, row * step, 17 * UNIT));
    }
  }
}

/** Paints a line around the cloth, whose corners curve inwards. */
function paintBorder(canvas: Canvas, inset: number, lineWidth: number, color: string): void {
  const start = inset;
  const end = CLOTH_SIZE - inset;
  const radius = 64 * UNIT;
  canvas.strokeStyle = color;
  canvas.lineWidth = lineWidth;

  // Each arc is centered on a corner, so that it cuts a quarter circle out of the border.
  canvas.beginPath();
  canvas.moveTo(start + radius, start);
  canvas.lineTo(end - radius, start);
  canvas.arc(end, start, radius, Math.PI, Math.PI / 2, true);
  canvas.lineTo(end, end - radius);
  canvas.arc(end, end, radius, -Math.PI / 2, Math.PI, true);
  canvas.lineTo(start + radius, end);
  canvas.arc(start, end, radius, 0, -Math.PI / 2, true);
  canvas.lineTo(start, start + radius);
  canvas.arc(start, start, radius, Math.PI / 2, 0, true);
  canvas.closePath();
  canvas.stroke();
}

/** Paints warm light on the cloth, from the middle and from a lantern at each of the far corners. */
function paintLanternLight(canvas: Canvas): void {
  const warmLight = (alpha: number): Stops => [
    [0, `rgba(255, 190, 110, ${alpha})`],
    [0.5, `rgba(255, 160, 90, ${alpha / 3})`],
    [1, 'rgba(255, 160, 90, 0)'],
  ];
  const middleLight = { x: CLOTH_SIZE / 2, y: CLOTH_SIZE * 0.44, reach: CLOTH_SIZE * 0.55 };
  paintGlow(canvas, middleLight, warmLight(0.3), CLOTH_SIZE, 'screen');

  for (const x of [0, CLOTH_SIZE]) {
    const lantern = { x, y: CLOTH_SIZE * 0.12, reach: CLOTH_SIZE * 0.42 };
    paintGlow(canvas, lantern, warmLight(0.42), CLOTH_SIZE, 'screen');
  }
}

/** Paints the shadow that the rim of the desk casts on the cloth along all four sides. */
function paintRimShadow(canvas: Canvas): void {
  const reach = 90 * UNIT;
  for (let side = 0; side < 4; side++) {
    canvas.save();

    // Turns the canvas around its middle, so that this side is at the top.
    canvas.translate(CLOTH_SIZE / 2, CLOTH_SIZE / 2);
    canvas.rotate((side * Math.PI) / 2);
    canvas.translate(-CLOTH_SIZE / 2, -CLOTH_SIZE / 2);

    const shade = canvas.createLinearGradient(0, 0, 0, reach);
    shade.addColorStop(0, 'rgba(6, 4, 26, 0.72)');
    shade.addColorStop(1, 'rgba(6, 4, 26, 0)');
    canvas.fillStyle = shade;
    canvas.fillRect(0, 0, CLOTH_SIZE, reach);
    canvas.restore();
  }
}

// ---- rim and corners, seen from above, for the whole desk

const DESK_SIZE = 1024;

/** Darkens the sides and corners of the desk. `strength` is between 0 and 1. */
function paintShade(canvas: Canvas, strength: number): void {
  // Positions are fractions of the desk's size.
  for (const { x, y, reach, alpha } of [
    { x: 0, y: 0.5, reach: 420, alpha: 0.7 },
    { x: 1, y: 0.5, reach: 420, alpha: 0.7 },
    { x: 0.5, y: 0, reach: 460, alpha: 0.6 },
    { x: 0, y: 1, reach: 260, alpha: 0.3 },
    { x: 1, y: 1, reach: 260, alpha: 0.3 },
  ]) {
    const stops = [
      [0, `rgba(30, 4, 30, ${alpha * strength})`],
      [1, 'rgba(30, 4, 30, 0)'],
    ] as const;
    paintGlow(canvas, { x: x * DESK_SIZE, y: y * DESK_SIZE, reach }, stops, DESK_SIZE);
  }
}

export const lacquerPicture = createPicture('lacquer', DESK_SIZE, DESK_SIZE, (canvas) => {
  canvas.fillStyle = '#fff';
  canvas.fillRect(0, 0, DESK_SIZE, DESK_SIZE);
  canvas.lineWidth = 2.4;
  canvas.strokeStyle = 'rgba(60, 0, 8, 0.55)';

  // A row of flowers along each of the four edges.
  const flowerDistance = (DESK_SIZE * RIM_WIDTH) / (CLOTH_HALF_WIDTH + RIM_WIDTH) / 3;
  for (let position = flowerDistance / 2; position < DESK_SIZE; position += flowerDistance) {
    for (const edge of [24, DESK_SIZE - 24]) {
      canvas.stroke(flowerPath(position, edge, 11));
      canvas.stroke(flowerPath(edge, position, 11));
    }
  }

  paintShade(canvas, 0.75);
});

export const goldPicture = createPicture('gold', DESK_SIZE, DESK_SIZE, (canvas) => {
  canvas.fillStyle = '#fff';
  canvas.fillRect(0, 0, DESK_SIZE, DESK_SIZE);

  // Diagonal stripes, which make the gold shine. Every other one is darker.
  for (let stripe = 0; stripe < 26; stripe++) {
    const x = stripe * 80 - 500;
    const sheen = canvas.createLinearGradient(x, 0, x + 80, 80);
    sheen.addColorStop(0, 'rgba(120, 50, 0, 0)');
    sheen.addColorStop(0.5, `rgba(120, 50, 0, ${stripe % 2 ? 0.22 : 0.12})`);
    sheen.addColorStop(1, 'rgba(120, 50, 0, 0)');
    canvas.fillStyle = sheen;
    canvas.fillRect(0, 0, DESK_SIZE, DESK_SIZE);
  }

  canvas.strokeStyle = 'rgba(110, 40, 0, 0.65)';
  canvas.lineWidth = 2.6;

  // Two lines around the desk, near its edge.
  for (const inset of [11, 37]) {
    canvas.beginPath();
    canvas.roundRect(inset, inset, DESK_SIZE - 2 * inset, DESK_SIZE - 2 * inset, 58 - inset);
    canvas.stroke();
  }

  paintShade(canvas, 0.55);
});

/** Returns the picture of the strip on which the player's own hand stands. */
export const shelfPicture = (colors: readonly [far: string, middle: string, near: string]) =>
  createPicture(`shelf ${colors[0]}`, 2048, 256, (canvas, width, height) => paintShelf(canvas, width, height, colors));

function paintShelf(canvas: Canvas, width: number, height: number, colors: readonly string[]): void {
  const background = canvas.createLinearGradient(0, 0, 0, height);
  for (const [at, color] of colors.entries()) background.addColorStop(at / 2, color);
  canvas.fillStyle = background;
  canvas.fillRect(0, 0, width, height);

  canvas.strokeStyle = 'rgba(255, 190, 120, 0.16)';
  canvas.lineWidth = 3;
  for (let x = 32; x < width; x += 64) canvas.stroke(flowerPath(x, height / 2, 25));

  const light = [
    [0, 'rgba(255, 170, 110, 0.3)'],
    [1, 'rgba(30, 4, 30, 0.35)'],
  ] as const;
  paintGlow(canvas, { x: width / 2, y: 0, reach: width / 2 }, light, width);
}

/**
 * A soft shadow: dark where the object touches the ground, with a wide faint edge. The object itself takes about 50 of
 * the 128 pixels.
 */
export const shadowPicture = createPicture('shadow', 128, 128, (canvas, size) => {
  // The canvas scales everything except shadows, so they are scaled here.
  const canvasScale = Math.abs(canvas.getTransform().a);
  // The object is drawn outside the picture, so that only its shadow is visible.
  const distanceToObject = 1000;
  canvas.fillStyle = '#000';

  for (const { blur, alpha, inset } of [
    { blur: 14, alpha: 0.62, inset: 38 },
    { blur: 32, alpha: 0.42, inset: 40 },
  ]) {
    canvas.shadowColor = `rgba(6, 4, 30, ${alpha})`;
    canvas.shadowBlur = blur * canvasScale;
    canvas.shadowOffsetX = distanceToObject * canvasScale;
    canvas.beginPath();
    canvas.roundRect(inset - distanceToObject, inset, size - 2 * inset, size - 2 * inset, 6);
    canvas.fill();
  }
});
