import type { Picture } from '../../engine/Picture.ts';
import { type Canvas, drawShape } from '../../ui/kit/brush.ts';

/**
 * Size of the pond's picture. A 16:9 screen shows the middle 1280 x 720. Narrower screens show more of the height, and
 * wider ones, such as phones with the browser's bar, more of the width.
 */
const [WIDTH, HEIGHT] = [1920, 960];
const [LEFT, TOP] = [(1280 - WIDTH) / 2, (720 - HEIGHT) / 2];
const FULL_TURN = Math.PI * 2;

/** The lotus leaves in the pond: position, radius, and the direction of the notch in degrees. */
const LEAVES: readonly (readonly [x: number, y: number, radius: number, notchAngle: number])[] = [
  [60, 150, 44, 20],
  [150, 96, 30, 200],
  [110, 410, 24, 100],
  [205, 30, 26, 80],
  [1222, 140, 40, 150],
  [1262, 470, 54, 200],
  [1190, 560, 30, -20],
  [30, 300, 24, 40],
  [1250, 330, 26, 90],
  [-90, 520, 50, 60],
  [-130, 240, 34, 10],
  [1380, 250, 46, 120],
  [1420, 610, 38, 30],
  [-230, 410, 42, 140],
  [1530, 430, 44, 200],
];

const FLOWERS = [
  { x: 66, y: 128, width: 84 },
  { x: 1236, y: 446, width: 92 },
];
/** Horizontal positions of the lanterns above the pond. */
const LANTERNS = [186, 1094];

/** A pond with lotus at night, seen from above. Two lanterns hang over the far corners. */
const pondPicture = (address: string, hasTable: boolean): Picture => ({
  address,
  width: WIDTH,
  height: HEIGHT,
  source: {
    files: ['/art/scene-lotus.svg', '/art/scene-lantern-round.svg'],
    paint: (canvas, [lotus, lantern]) => {
      const background = canvas.createLinearGradient(0, 0, 0, HEIGHT);
      background.addColorStop(0, '#2B2560');
      background.addColorStop(0.35, '#1F1C52');
      background.addColorStop(1, '#0D1034');
      canvas.fillStyle = background;
      canvas.fillRect(0, 0, WIDTH, HEIGHT);

      // From here on, positions are relative to the upper left corner of a 16:9 screen.
      canvas.translate(-LEFT, -TOP);
      paintGlow(canvas, 120, 330, 330, '198, 90, 98', 0.42);
      paintGlow(canvas, 1170, 300, 330, '245, 154, 92', 0.36);
      paintRipples(canvas);
      for (const [x, y, radius, notchAngle] of LEAVES) paintLeaf(canvas, x, y, radius, notchAngle);
      for (const { x, y, width } of FLOWERS) paintImage(canvas, lotus!, x, y, width);
      if (hasTable) paintTableShadow(canvas);
      for (const x of LANTERNS) paintLantern(canvas, lantern!, x);
    },
  },
});

/** The pond with the shadow of the mahjong table on it. */
export const pond = pondPicture('table pond', true);

/** The pond without that shadow, for games that aren't played on the mahjong table. */
export const pondWithoutTable = pondPicture('pond without table', false);

/** Paints a lantern that hangs on a cord from above the picture. */
function paintLantern(canvas: Canvas, lantern: CanvasImageSource, x: number): void {
  paintGlow(canvas, x, 132, 104, '255, 154, 60', 0.7);
  canvas.fillStyle = '#6E3206';
  canvas.fillRect(x - 1, -200, 2, 292);
  paintImage(canvas, lantern, x, 130, 60);
}

function paintImage(canvas: Canvas, image: CanvasImageSource, x: number, y: number, width: number): void {
  const original = image as HTMLImageElement;
  const height = (width * original.height) / original.width;
  canvas.drawImage(image, x - width / 2, y - height / 2, width, height);
}

function paintGlow(canvas: Canvas, x: number, y: number, reach: number, color: string, strength: number): void {
  const glow = canvas.createRadialGradient(x, y, 0, x, y, reach);
  glow.addColorStop(0, `rgba(${color}, ${strength})`);
  glow.addColorStop(1, `rgba(${color}, 0)`);
  canvas.fillStyle = glow;
  canvas.fillRect(x - reach, y - reach, 2 * reach, 2 * reach);
}

/** Draws ripples at scattered places, which are the same each time. */
function paintRipples(canvas: Canvas): void {
  // Returns numbers between 0 and 1 that look random but are the same in each run.
  let seed = 11;
  const random = () => {
    seed = (seed * 48271) % 2147483647;
    return seed / 2147483647;
  };

  canvas.fillStyle = 'rgba(255, 217, 160, 0.1)';
  for (let i = 0; i < 110; i++) {
    const x = random() * WIDTH + LEFT;
    const y = random() * HEIGHT + TOP;
    const halfWidth = 20 + random() * 70;
    canvas.beginPath();
    canvas.ellipse(x, y, halfWidth, 1.4, 0, 0, FULL_TURN);
    canvas.fill();
  }
}

function paintLeaf(canvas: Canvas, x: number, y: number, radius: number, notchAngle: number): void {
  const notchDirection = (notchAngle * Math.PI) / 180;
  canvas.save();
  canvas.translate(x, y);
  // The pond is seen at an angle, so round leaves appear flat.
  canvas.scale(1, 0.66);
  paintLeafShadow(canvas, radius);
  paintLeafBlade(canvas, radius, notchDirection);
  paintLeafVeins(canvas, radius, notchDirection);
  canvas.restore();
}

function paintLeafShadow(canvas: Canvas, radius: number): void {
  canvas.fillStyle = 'rgba(6, 7, 32, 0.45)';
  canvas.beginPath();
  canvas.arc(4, 12, radius, 0, FULL_TURN);
  canvas.fill();
}

/** Paints a lotus leaf as a green disc with a narrow notch. */
function paintLeafBlade(canvas: Canvas, radius: number, notchDirection: number): void {
  const green = canvas.createRadialGradient(-radius / 10, -radius / 5, 0, 0, 0, radius * 1.3);
  green.addColorStop(0, '#2E9A7C');
  green.addColorStop(0.5, '#176458');
  green.addColorStop(1, '#0E4247');
  canvas.fillStyle = green;
  canvas.strokeStyle = 'rgba(90, 200, 160, 0.35)';
  canvas.lineWidth = 2;
  canvas.beginPath();
  canvas.moveTo(0, 0);
  canvas.arc(0, 0, radius, notchDirection + 0.28, notchDirection - 0.28 + FULL_TURN);
  canvas.closePath();
  canvas.fill();
  canvas.stroke();
}

function paintLeafVeins(canvas: Canvas, radius: number, notchDirection: number): void {
  canvas.strokeStyle = 'rgba(106, 216, 176, 0.2)';

  // The veins run from the middle almost to the edge, at equal angles, and none is in the notch.
  const length = radius * 0.86;
  for (let vein = 0; vein < 7; vein++) {
    const angle = notchDirection + 0.6 + vein * 0.85;
    canvas.beginPath();
    canvas.moveTo(0, 0);
    canvas.lineTo(Math.cos(angle) * length, Math.sin(angle) * length);
    canvas.stroke();
  }
}

/** Paints the blurred shadow of the table, which is wider near the viewer. */
function paintTableShadow(canvas: Canvas): void {
  const area = [64, 20, 1152, 680] as const;
  drawShape(canvas, 'M236 20H1044L1216 700H64Z', area, '#04041A', { alpha: 0.75, blur: 20 });
}
