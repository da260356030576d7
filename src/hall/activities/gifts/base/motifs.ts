import { begonia, type Canvas, drawDisc, drawRays, drawShape } from '../../../../ui/kit/brush.ts';

/** Paints a pattern over an area of this size. `at` is where the light comes from. */
type Painter = (canvas: Canvas, width: number, height: number, at: readonly [x: number, y: number]) => void;

const WHITE = '#ffffff';

/**
 * Calls `paint` for scattered points, with a position and a size from 0 to 1. The points are the same every time,
 * because a picture is painted again for other screen sizes.
 */
function scatter(count: number, paint: (x: number, y: number, size: number) => void): void {
  for (let i = 1; i <= count; i++) paint((i * 0.7548) % 1, (i * 0.5698) % 1, (i * 0.618) % 1);
}

/** Calls `paint` for points in rows with this distance. Every other row is shifted by half of it. */
function repeatPattern(width: number, height: number, step: number, paint: (x: number, y: number) => void): void {
  for (let row = 0; row * step < height + step; row++) {
    const firstX = row % 2 ? step / 2 : 0;
    for (let x = firstX; x < width + step; x += step) paint(x, row * step);
  }
}

/** The discs that make up a cloud, in multiples of its size. */
const CLOUD_PUFFS = [
  { x: -1.5, y: 0.3, radius: 0.7 },
  { x: -0.5, y: -0.1, radius: 1 },
  { x: 0.7, y: 0.1, radius: 0.85 },
  { x: 1.6, y: 0.4, radius: 0.6 },
];

/** Rows of hills, the furthest first. `top` and `hillWidth` are parts of the background's height and width. */
const HILL_ROWS = [
  { top: 0.5, hillWidth: 0.34, alpha: 0.09 },
  { top: 0.64, hillWidth: 0.26, alpha: 0.1 },
  { top: 0.78, hillWidth: 0.42, alpha: 0.12 },
];

/** Patterns for the backgrounds of gift windows. Together with the colors they make the windows easy to tell apart. */
export const MOTIFS = {
  rays: (canvas, width, height, [x, y]) => drawRays(canvas, x, y, width + height, 0.1),
  flowers: (canvas, width, height) =>
    repeatPattern(width, height, 84, (x, y) =>
      drawShape(canvas, begonia(x, y, 24), [0, 0, width, height], WHITE, { line: 3, alpha: 0.12 }),
    ),
  waves: (canvas, width, height) => {
    const rowHeight = 26;
    const waveWidth = 104;
    for (let y = 0, row = 0; y < height + 60; y += rowHeight, row++) {
      const firstX = row % 2 ? waveWidth / 2 : 0;
      for (let x = firstX; x < width + waveWidth; x += waveWidth) {
        for (const radius of [50, 36, 22]) {
          const arc = `M${x - radius} ${y}a${radius} ${radius} 0 0 1 ${2 * radius} 0`;
          drawShape(canvas, arc, [0, 0, 1, 1], WHITE, { line: 2.5, alpha: 0.1 });
        }
      }
    }
  },
  lattice: (canvas, width, height) => {
    const side = 62;
    for (let x = 0; x < width; x += side) {
      for (let y = 0; y < height; y += side) {
        // A square with a smaller one in two of its corners.
        const square = `M${x} ${y}h${side}v${side}h${-side}Z`;
        const upperLeftCorner = `M${x + 18} ${y}v18h-18`;
        const lowerRightCorner = `M${x + side - 18} ${y + side}v-18h18`;
        const path = square + upperLeftCorner + lowerRightCorner;
        drawShape(canvas, path, [0, 0, 1, 1], WHITE, { line: 2.5, alpha: 0.1 });
      }
    }
  },
  coins: (canvas, width, height) =>
    repeatPattern(width, height, 96, (x, y) => {
      drawDisc(canvas, x, y, 27, WHITE, { line: 4, alpha: 0.12 });
      drawShape(canvas, `M${x - 8} ${y - 8}h16v16h-16Z`, [0, 0, 1, 1], WHITE, { line: 3, alpha: 0.12 });
    }),
  stars: (canvas, width, height) =>
    scatter(70, (x, y, size) => {
      const radius = 3 + size * 9;
      const [centreX, centreY] = [x * width, y * height];
      const centre = `${centreX} ${centreY}`;
      const top = `${centreX} ${centreY - radius}`;
      const right = `${centreX + radius} ${centreY}`;
      const bottom = `${centreX} ${centreY + radius}`;
      const left = `${centreX - radius} ${centreY}`;
      // The sides of the four-pointed star are bent towards its center.
      const star = `M${top}Q${centre} ${right}Q${centre} ${bottom}Q${centre} ${left}Q${centre} ${top}Z`;
      drawShape(canvas, star, [0, 0, 1, 1], '#FFF3CF', { alpha: 0.2 + size * 0.5 });
    }),
  clouds: (canvas, width, height) =>
    scatter(9, (x, y, size) => {
      const cloudSize = 26 + size * 34;
      for (const puff of CLOUD_PUFFS) {
        const [puffX, puffY] = [x * width + puff.x * cloudSize, y * height + puff.y * cloudSize];
        drawDisc(canvas, puffX, puffY, puff.radius * cloudSize, WHITE, { alpha: 0.09 });
      }
    }),
  bands: (canvas, width, height) => {
    // The bands rise to the right at 45 degrees. The spaces between them are as wide as the bands.
    const bandWidth = 44;
    for (let x = -height; x < width; x += 2 * bandWidth) {
      const band = `M${x} ${height}L${x + height} 0h${bandWidth}L${x + bandWidth} ${height}Z`;
      drawShape(canvas, band, [0, 0, 1, 1], WHITE, { alpha: 0.08 });
    }
  },
  hills: (canvas, width, height) => {
    for (const { top, hillWidth, alpha } of HILL_ROWS) {
      let path = `M0 ${height}V${height * top}`;
      for (let x = 0; x < 1.2; x += hillWidth) {
        const peak = `${(x + hillWidth / 2) * width} ${height * (top - 0.16)}`;
        path += `Q${peak} ${(x + hillWidth) * width} ${height * top}`;
      }
      drawShape(canvas, `${path}V${height}Z`, [0, 0, 1, 1], WHITE, { alpha });
    }
  },
  petals: (canvas, width, height) =>
    scatter(46, (x, y, size) => {
      canvas.save();
      canvas.translate(x * width, y * height);
      canvas.rotate(size * 6);
      drawDisc(canvas, 0, 0, 8 + size * 12, WHITE, { ry: 4 + size * 6, alpha: 0.16 });
      canvas.restore();
    }),
  bubbles: (canvas, width, height) =>
    scatter(34, (x, y, size) =>
      drawDisc(canvas, x * width, y * height, 8 + size * 44, WHITE, { line: 3, alpha: 0.12 }),
    ),
  squares: (canvas, width, height) =>
    repeatPattern(width, height, 72, (x, y) =>
      drawShape(canvas, `M${x} ${y - 30}l30 30l-30 30l-30 -30Z`, [0, 0, 1, 1], WHITE, { alpha: 0.07 }),
    ),
} satisfies Record<string, Painter>;
export type Motif = keyof typeof MOTIFS;
