import { begonia, type Canvas, drawDisc, drawShape } from '../../../../ui/kit/brush.ts';

/** Paints a pattern over an area of this size. `at` is where the light comes from. */
type Painter = (canvas: Canvas, width: number, height: number, at: readonly [x: number, y: number]) => void;

const WHITE = '#ffffff';

/** Scatters points, always in the same way, because a picture is painted again for other screen sizes. */
function scatter(count: number, paint: (x: number, y: number, size: number) => void): void {
  for (let i = 1; i <= count; i++) paint((i * 0.7548) % 1, (i * 0.5698) % 1, (i * 0.618) % 1);
}

function repeatPattern(width: number, height: number, step: number, paint: (x: number, y: number) => void): void {
  for (let row = 0; row * step < height + step; row++) {
    for (let x = (row % 2) * (step / 2); x < width + step; x += step) paint(x, row * step);
  }
}

/** Patterns for the backgrounds of gift windows. Together with the colours they make the windows easy to tell apart. */
export const MOTIFS = {
  rays: (canvas, width, height, [x, y]) => {
    const rayLength = width + height;
    for (let i = 0; i < 14; i++) {
      const [from, to] = [(i * Math.PI) / 7, ((i + 0.5) * Math.PI) / 7];
      const path = `M${x} ${y}L${x + rayLength * Math.cos(from)} ${y + rayLength * Math.sin(from)}L${x + rayLength * Math.cos(to)} ${y + rayLength * Math.sin(to)}Z`;
      drawShape(canvas, path, [0, 0, width, height], WHITE, { alpha: 0.1 });
    }
  },
  flowers: (canvas, width, height) =>
    repeatPattern(width, height, 84, (x, y) =>
      drawShape(canvas, begonia(x, y, 24), [0, 0, width, height], WHITE, { line: 3, alpha: 0.12 }),
    ),
  waves: (canvas, width, height) => {
    for (let row = 0; row * 26 < height + 60; row++) {
      for (let x = (row % 2) * 52; x < width + 104; x += 104) {
        for (const r of [50, 36, 22]) {
          drawShape(canvas, `M${x - r} ${row * 26}a${r} ${r} 0 0 1 ${2 * r} 0`, [0, 0, 1, 1], WHITE, {
            line: 2.5,
            alpha: 0.1,
          });
        }
      }
    }
  },
  lattice: (canvas, width, height) => {
    const side = 62;
    for (let x = 0; x < width; x += side) {
      for (let y = 0; y < height; y += side) {
        const path = `M${x} ${y}h${side}v${side}h${-side}ZM${x + 18} ${y}v18h-18M${x + side - 18} ${y + side}v-18h18`;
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
      const [mx, my, r] = [x * width, y * height, 3 + size * 9];
      const path = `M${mx} ${my - r}Q${mx} ${my} ${mx + r} ${my}Q${mx} ${my} ${mx} ${my + r}Q${mx} ${my} ${mx - r} ${my}Q${mx} ${my} ${mx} ${my - r}Z`;
      drawShape(canvas, path, [0, 0, 1, 1], '#FFF3CF', { alpha: 0.2 + size * 0.5 });
    }),
  clouds: (canvas, width, height) =>
    scatter(9, (x, y, size) => {
      const r = 26 + size * 34;
      for (const [dx, dy, part] of [
        [-1.5, 0.3, 0.7],
        [-0.5, -0.1, 1],
        [0.7, 0.1, 0.85],
        [1.6, 0.4, 0.6],
      ] as const) {
        drawDisc(canvas, x * width + dx * r, y * height + dy * r, part * r, WHITE, { alpha: 0.09 });
      }
    }),
  bands: (canvas, width, height) => {
    for (let x = -height; x < width; x += 88) {
      drawShape(canvas, `M${x} ${height}L${x + height} 0h44L${x + 44} ${height}Z`, [0, 0, 1, 1], WHITE, {
        alpha: 0.08,
      });
    }
  },
  hills: (canvas, width, height) => {
    for (const [top, step, alpha] of [
      [0.5, 0.34, 0.09],
      [0.64, 0.26, 0.1],
      [0.78, 0.42, 0.12],
    ] as const) {
      let path = `M0 ${height}V${height * top}`;
      for (let x = 0; x < 1.2; x += step) {
        path += `Q${(x + step / 2) * width} ${height * (top - 0.16)} ${(x + step) * width} ${height * top}`;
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
