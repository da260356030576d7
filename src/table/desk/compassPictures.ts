import type { Picture } from '../../engine/Picture.ts';
import { cssFont } from '../../engine/text/cssFont.ts';

type Canvas = CanvasRenderingContext2D;

const SIZE = 1024;
/**
 * Distance from the middle of the compass to the border between its window and the wedges, and to the outer edge of the
 * wedges.
 */
const [INNER, OUTER] = [270, 462];
/** The camera looks down at the compass, so anything that should look upright is drawn higher by this factor. */
const HEIGHT_FACTOR = 1.25;

/** Starts a path around the lowest wedge of the compass, whose outer corners are round. */
function traceWedge(canvas: Canvas): void {
  canvas.beginPath();
  canvas.moveTo(-INNER + 22, INNER + 14);
  canvas.lineTo(INNER - 22, INNER + 14);
  canvas.lineTo(OUTER - 84, OUTER - 66);
  canvas.quadraticCurveTo(OUTER - 64, OUTER - 8, OUTER - 122, OUTER);
  canvas.lineTo(-OUTER + 122, OUTER);
  canvas.quadraticCurveTo(-OUTER + 64, OUTER - 8, -OUTER + 84, OUTER - 66);
  canvas.closePath();
}

/** Fills the current path with a gradient from top to bottom. */
function fillWithGradient(canvas: Canvas, top: number, bottom: number, ...colors: string[]): void {
  const gradient = canvas.createLinearGradient(0, top, 0, bottom);
  for (const [index, color] of colors.entries()) gradient.addColorStop(index / (colors.length - 1), color);
  canvas.fillStyle = gradient;
  canvas.fill();
}

/** The face of the compass, with four dark wedges around the window for the numbers. */
export const compassFace: Picture = {
  address: 'table compass',
  width: SIZE,
  height: SIZE,
  source: (canvas) => {
    canvas.translate(SIZE / 2, SIZE / 2);
    canvas.strokeStyle = 'rgba(255, 217, 100, 0.42)';
    canvas.lineWidth = 5;

    for (let side = 0; side < 4; side++) {
      traceWedge(canvas);
      fillWithGradient(canvas, INNER, OUTER, '#2C2A62', '#45428A');
      canvas.stroke();
      canvas.rotate(Math.PI / 2);
    }

    canvas.beginPath();
    canvas.roundRect(-INNER + 8, -INNER + 8, 2 * INNER - 16, 2 * INNER - 16, 64);
    fillWithGradient(canvas, -INNER, INNER, '#0A0820', '#1C1844');
    canvas.strokeStyle = '#FFC84A';
    canvas.lineWidth = 9;
    canvas.stroke();
  },
};

/**
 * Highlighted wedge that is drawn over one of the four dark wedges, in front of the player whose turn it is. The
 * picture shows the lowest side and is rotated for the other sides.
 */
export const litWedge: Picture = {
  address: 'table turn',
  width: SIZE,
  height: SIZE,
  source: (canvas) => {
    canvas.translate(SIZE / 2, SIZE / 2);
    canvas.shadowColor = '#FFC24A';
    canvas.shadowBlur = 60;
    traceWedge(canvas);
    fillWithGradient(canvas, INNER, OUTER, '#FFF6CE', '#FFD04F', '#F0811A');
    canvas.shadowBlur = 0;
    canvas.strokeStyle = '#FFF8DC';
    canvas.lineWidth = 8;
    canvas.stroke();
  },
};

const CELL_SIZE = 160;

/** Creates a picture for the compass with one letter in each cell. */
function letterPicture(address: string, rows: readonly { text: string; color: string; glow?: string }[]): Picture {
  const columnCount = Math.max(...rows.map(({ text }) => text.length));
  return {
    address: `table ${address}`,
    width: columnCount * CELL_SIZE,
    height: rows.length * CELL_SIZE,
    source: (canvas) => {
      canvas.textAlign = 'center';
      canvas.textBaseline = 'middle';
      canvas.font = cssFont({ font: 'text', weight: 900, size: CELL_SIZE * 0.72 });

      for (const [row, { text, color, glow }] of rows.entries()) {
        canvas.fillStyle = color;
        canvas.shadowColor = glow ?? 'transparent';
        canvas.shadowBlur = glow ? 16 : 0;
        for (const [column, letter] of [...text].entries()) {
          const [x, y] = [(column + 0.5) * CELL_SIZE, (row + 0.53) * CELL_SIZE];
          canvas.fillText(letter, x, y, CELL_SIZE);
        }
      }
    },
  };
}

/** Characters for the four winds on the compass, in their normal color and highlighted. */
export const winds = letterPicture('winds', [
  { text: '东南西北', color: '#E4E0FF' },
  { text: '东南西北', color: '#7A1A10' },
]);

/**
 * Digits of the compass: for the countdown, for its last seconds, and for the number of tiles left, which follows "余".
 */
export const digits = letterPicture('digits', [
  { text: '0123456789', color: '#FFE48A', glow: '#FF9A2A' },
  { text: '0123456789', color: '#FF6A55', glow: '#FF2A2A' },
  { text: '0123456789', color: '#BFF3DA' },
  { text: '余         ', color: '#BFF3DA' },
]);

export const DIGIT_CELLS = [10, 4] as const;
export const WIND_CELLS = [4, 2] as const;
export const DIGIT_HEIGHT = HEIGHT_FACTOR;
