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

/** Paints a gradient around a point. */
function paintGlow(
  canvas: Canvas,
  x: number,
  y: number,
  reach: number,
  stops: Stops,
  size: number,
  mode?: 'screen',
): void {
  const gradient = canvas.createRadialGradient(x, y, 0, x, y, reach);
  for (const [at, color] of stops) gradient.addColorStop(at, color);
  canvas.save();
  if (mode) canvas.globalCompositeOperation = mode;
  canvas.fillStyle = gradient;
  canvas.fillRect(0, 0, size, size);
  canvas.restore();
}

const flowerPath = (x: number, y: number, radius: number) => new Path2D(begonia(x, y, radius));

// ---- the cloth

const CLOTH_SIZE = 1365;
/** The pattern is measured in units of which the whole cloth has 2048. */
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

/** How much of the cloth's width the drawing takes. */
const DRAWING_PART = 0.44;

/** Like `clothPicture`, but with a drawing in the middle. */
export const clothWithDrawing = (colors: ClothColors, art: string): Picture => ({
  ...clothPicture(colors),
  address: `table cloth ${colors[0]} ${art}`,
  source: {
    files: [`/art/${art}.svg`],
    isSolid: true,
    paint: (canvas, [drawing]) => {
      paintCloth(canvas, colors);
      if (!drawing) return;
      const [size, at] = [CLOTH_SIZE * DRAWING_PART, (CLOTH_SIZE * (1 - DRAWING_PART)) / 2];
      canvas.globalAlpha = 0.34;
      canvas.drawImage(drawing, at, at, size, size);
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
  paintGlow(canvas, middle, middle, CLOTH_SIZE * 0.74, background, CLOTH_SIZE);
  paintWeave(canvas);
  paintBorder(canvas, 62 * UNIT, 7 * UNIT, 'rgba(255, 205, 110, 0.62)');
  paintBorder(canvas, 82 * UNIT, 3 * UNIT, 'rgba(255, 205, 110, 0.34)');
  for (const [radius, width, alpha] of [
    [700, 6, 0.2],
    [676, 2.5, 0.16],
  ] as const) {
    canvas.lineWidth = width * UNIT;
    canvas.strokeStyle = `rgba(255, 205, 110, ${alpha})`;
    canvas.stroke(flowerPath(middle, middle, radius * UNIT));
  }
  paintLanternLight(canvas);
  paintRimShadow(canvas);
}

/** Begonias in a slightly lighter thread. */
function paintWeave(canvas: Canvas): void {
  const step = 128 * UNIT;
  canvas.lineWidth = 3 * UNIT;
  canvas.strokeStyle = 'rgba(190, 232, 255, 0.085)';
  canvas.fillStyle = 'rgba(190, 232, 255, 0.05)';
  for (let row = 0; row * step <= CLOTH_SIZE; row++) {
    for (let column = 0; column * step <= CLOTH_SIZE; column++) {
      const x = (column + (row % 2) / 2) * step;
      canvas.stroke(flowerPath(x, row * step, 44 * UNIT));
      canvas.fill(flowerPath(x, row * step, 17 * UNIT));
    }
  }
}

/** A gold line whose corners curve inwards. */
function paintBorder(canvas: Canvas, inset: number, width: number, color: string): void {
  const [a, b, r] = [inset, CLOTH_SIZE - inset, 64 * UNIT];
  canvas.strokeStyle = color;
  canvas.lineWidth = width;
  canvas.beginPath();
  canvas.moveTo(a + r, a);
  canvas.lineTo(b - r, a);
  canvas.arc(b, a, r, Math.PI, Math.PI / 2, true);
  canvas.lineTo(b, b - r);
  canvas.arc(b, b, r, -Math.PI / 2, Math.PI, true);
  canvas.lineTo(a + r, b);
  canvas.arc(a, b, r, 0, -Math.PI / 2, true);
  canvas.lineTo(a, a + r);
  canvas.arc(a, a, r, Math.PI / 2, 0, true);
  canvas.closePath();
  canvas.stroke();
}

function paintLanternLight(canvas: Canvas): void {
  const warm = (alpha: number): Stops => [
    [0, `rgba(255, 190, 110, ${alpha})`],
    [0.5, `rgba(255, 160, 90, ${alpha / 3})`],
    [1, 'rgba(255, 160, 90, 0)'],
  ];
  paintGlow(canvas, CLOTH_SIZE / 2, CLOTH_SIZE * 0.44, CLOTH_SIZE * 0.55, warm(0.3), CLOTH_SIZE, 'screen');
  for (const x of [0, CLOTH_SIZE])
    paintGlow(canvas, x, CLOTH_SIZE * 0.12, CLOTH_SIZE * 0.42, warm(0.42), CLOTH_SIZE, 'screen');
}

function paintRimShadow(canvas: Canvas): void {
  const reach = 90 * UNIT;
  for (let side = 0; side < 4; side++) {
    canvas.save();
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

function paintShade(canvas: Canvas, strength: number): void {
  for (const [x, y, reach, part] of [
    [0, 0.5, 420, 0.7],
    [1, 0.5, 420, 0.7],
    [0.5, 0, 460, 0.6],
    [0, 1, 260, 0.3],
    [1, 1, 260, 0.3],
  ] as const) {
    const stops = [
      [0, `rgba(30, 4, 30, ${part * strength})`],
      [1, 'rgba(30, 4, 30, 0)'],
    ] as const;
    paintGlow(canvas, x * DESK_SIZE, y * DESK_SIZE, reach, stops, DESK_SIZE);
  }
}

export const lacquerPicture = createPicture('lacquer', DESK_SIZE, DESK_SIZE, (canvas) => {
  canvas.fillStyle = '#fff';
  canvas.fillRect(0, 0, DESK_SIZE, DESK_SIZE);
  canvas.lineWidth = 2.4;
  canvas.strokeStyle = 'rgba(60, 0, 8, 0.55)';
  const step = (DESK_SIZE * RIM_WIDTH) / (CLOTH_HALF_WIDTH + RIM_WIDTH) / 3;
  for (let at = step / 2; at < DESK_SIZE; at += step) {
    for (const edge of [24, DESK_SIZE - 24]) {
      canvas.stroke(flowerPath(at, edge, 11));
      canvas.stroke(flowerPath(edge, at, 11));
    }
  }
  paintShade(canvas, 0.75);
});

export const goldPicture = createPicture('gold', DESK_SIZE, DESK_SIZE, (canvas) => {
  canvas.fillStyle = '#fff';
  canvas.fillRect(0, 0, DESK_SIZE, DESK_SIZE);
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
  for (const inset of [11, 37]) {
    canvas.beginPath();
    canvas.roundRect(inset, inset, DESK_SIZE - 2 * inset, DESK_SIZE - 2 * inset, 58 - inset);
    canvas.stroke();
  }
  paintShade(canvas, 0.55);
});

/** The strip on which the player's own hand stands. */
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
  paintGlow(canvas, width / 2, 0, width / 2, light, width);
}

/**
 * A soft shadow: dark where the object touches the ground, with a wide faint edge. The object itself takes 50 of the
 * 128 pixels.
 */
export const shadowPicture = createPicture('shadow', 128, 128, (canvas) => {
  canvas.fillStyle = '#000';
  for (const [blur, alpha, inset] of [
    [7, 0.62, 38],
    [16, 0.42, 40],
  ] as const) {
    canvas.shadowColor = `rgba(6, 4, 30, ${alpha})`;
    canvas.shadowBlur = blur * 2 * Math.abs(canvas.getTransform().a);
    // The object is drawn outside the picture, so that only its shadow is visible.
    canvas.shadowOffsetX = 1000 * Math.abs(canvas.getTransform().a);
    canvas.beginPath();
    canvas.roundRect(inset - 1000, inset, 128 - 2 * inset, 128 - 2 * inset, 6);
    canvas.fill();
  }
});
