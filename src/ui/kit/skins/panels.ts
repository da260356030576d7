import type { Picture } from '../../../engine/Picture.ts';
import {
  begonia,
  type Canvas,
  diagonalGradient,
  drawBox,
  drawDisc,
  drawShape,
  notchedRect,
  type Paint,
  radialGradient,
  verticalGradient,
  withAlpha,
} from '../brush.ts';
import { GOLD, LACQUER, LINE, PAPER, PLUM } from '../palette.ts';
import { skin } from '../skin.ts';

/** Height of a window's title bar, and thickness of the frame at the other edges. */
export const TITLE_HEIGHT = 74;
const FRAME_THICKNESS = 12;

/** A window's red frame around a light surface. `titleBar` is placed on top of it. */
export function windowFrame(): Picture {
  return skin('window', () => ({
    width: 200,
    height: TITLE_HEIGHT + 130,
    shadow: [34, 20, 50],
    border: [60, TITLE_HEIGHT + 30, 60, 50],
    paint: (canvas, w, h) => {
      paintLacquer(canvas, w, h, verticalGradient([0, '#E2463A'], [TITLE_HEIGHT / h, '#B2212A'], [1, '#8C141F']));
      paintSheet(canvas, FRAME_THICKNESS, TITLE_HEIGHT, w - 2 * FRAME_THICKNESS, h - TITLE_HEIGHT - FRAME_THICKNESS);
    },
  }));
}

/** A window's red frame without room for a title bar. */
export function plainFrame(): Picture {
  return skin('window/plain', () => ({
    width: 200,
    height: 200,
    shadow: [34, 20, 50],
    border: 60,
    paint: (canvas, w, h) => {
      paintLacquer(canvas, w, h, verticalGradient('#E2463A', '#8C141F'));
      paintSheet(canvas, FRAME_THICKNESS, FRAME_THICKNESS, w - 2 * FRAME_THICKNESS, h - 2 * FRAME_THICKNESS);
    },
  }));
}

function paintLacquer(canvas: Canvas, w: number, h: number, red: Paint): void {
  drawBox(canvas, 0, 14, w, h, 30, PLUM, { alpha: 0.6, blur: 10 });
  drawBox(canvas, 0, 0, w, h, 30, LACQUER[3]);
  drawBox(canvas, 3, 3, w - 6, h - 6, 27, diagonalGradient(GOLD[0], GOLD[1], GOLD[3]));
  drawBox(canvas, 6.5, 6.5, w - 13, h - 13, 24, red);
}

function paintSheet(canvas: Canvas, x: number, y: number, w: number, h: number): void {
  drawBox(canvas, x + 1, y, w - 2, h, 18, GOLD[4], { alpha: 0.75 });
  drawBox(canvas, x + 2.5, y + 2, w - 5, h - 3.5, 16.5, verticalGradient(PAPER[0], PAPER[1]));
  drawShape(canvas, notchedRect(x + 9, y + 9, w - 18, h - 18, 10), [x, y, w, h], LINE, { line: 1.8, alpha: 0.85 });
}

/**
 * Pattern, light and flowers of a title bar of this width. The title, which is `titleWidth` wide, fits between the
 * flowers.
 */
export function titleBar(width: number, titleWidth: number): Picture {
  return skin(`title/${width}/${titleWidth}`, () => ({
    width,
    height: TITLE_HEIGHT,
    paint: (canvas) => {
      canvas.beginPath();
      canvas.roundRect(7, 7, width - 14, TITLE_HEIGHT - 7, [24, 24, 0, 0]);
      canvas.clip();

      const centerY = TITLE_HEIGHT / 2 + 2;
      for (let x = 22; x < width; x += 44) {
        drawShape(canvas, begonia(x, centerY, 17), [0, 0, width, TITLE_HEIGHT], '#FFD98A', { line: 2.4, alpha: 0.16 });
      }

      const glow = radialGradient(
        [0.5, 0.5, 0.5],
        [0, '#B2212A'],
        [0.6, withAlpha('#B2212A', 0.9)],
        [1, withAlpha('#B2212A', 0)],
      );

      canvas.save();
      canvas.translate(width / 2, centerY);
      canvas.scale(1, (TITLE_HEIGHT * 0.42) / (width * 0.27));
      drawDisc(canvas, 0, 0, width * 0.27, glow);
      canvas.restore();
      drawBox(canvas, 12, 9, width - 24, 16, 8, verticalGradient(withAlpha('#ffffff', 0.28), withAlpha('#ffffff', 0)));
      if (titleWidth) for (const side of [-1, 1]) paintFlower(canvas, width / 2, centerY, side, titleWidth / 2 + 26);
    },
  }));
}

function paintFlower(canvas: Canvas, x: number, y: number, side: number, distance: number): void {
  const startX = x + side * distance;
  const tailGradient = canvas.createLinearGradient(startX, 0, startX + side * 70, 0);

  tailGradient.addColorStop(0, GOLD[1]);
  tailGradient.addColorStop(1, withAlpha(GOLD[1], 0));
  canvas.fillStyle = tailGradient;
  canvas.fillRect(Math.min(startX, startX + side * 70), y - 1.25, 70, 2.5);

  const flowerX = x + side * (distance - 4);
  const area = [flowerX - 11, y - 11, 22, 22] as const;

  drawShape(canvas, begonia(flowerX, y, 11), area, GOLD[1]);
  drawShape(canvas, begonia(flowerX, y, 11), area, LACQUER[3], { line: 2 });
  drawDisc(canvas, flowerX, y, 3, LACQUER[2]);
}

/** A white card that groups elements in a window. */
export function card(): Picture {
  return skin('card', () => ({
    width: 60,
    height: 60,
    shadow: [0, 0, 2],
    border: 22,
    paint: (canvas, w, h) => {
      drawBox(canvas, 0, 2, w, h, 16, '#B98A4C', { alpha: 0.35 });
      drawBox(canvas, 0, 0, w, h, 16, LINE);
      drawBox(canvas, 2, 2, w - 4, h - 4, 14, verticalGradient('#FFFFFF', '#FFF8E6'));
    },
  }));
}

/** The sunken tray on which rewards are shown. */
export function tray(): Picture {
  return skin('tray', () => ({
    width: 50,
    height: 50,
    border: 20,
    paint: (canvas, w, h) => {
      drawBox(canvas, 0, 0, w, h, 16, '#F3DDB0');
      drawBox(canvas, 1, 1, w - 2, h - 2, 15, '#C79A5E', { alpha: 0.3, line: 1.5 });
    },
  }));
}

export type RowState = 'plain' | 'chosen' | 'read';

export function listRow(state: RowState): Picture {
  return skin(`row/${state}`, () => ({
    width: 50,
    height: 60,
    shadow: [0, 0, 3],
    border: 20,
    paint: (canvas, w, h) => {
      const rim = { plain: LINE, chosen: '#D9831A', read: '#DCC9A4' }[state];
      const fill = {
        plain: verticalGradient('#FFFFFF', '#FFF8E6'),
        chosen: verticalGradient('#FFF0BC', '#FFD271'),
        read: '#F3E7CD',
      }[state];

      drawBox(canvas, 0, 2.5, w, h, 14, '#9A6A34', { alpha: 0.3 });
      drawBox(canvas, 0, 0, w, h, 14, rim);
      drawBox(canvas, 2, 2, w - 4, h - 4, 12, fill);
      if (state === 'chosen') drawBox(canvas, 5, 5, w - 10, h - 10, 9, '#ffffff', { line: 1.6, alpha: 0.8 });
    },
  }));
}

/** A speech bubble whose tail points down, towards `side`. */
export function bubble(side: 'left' | 'right'): Picture {
  return skin(`bubble/${side}`, () => ({
    width: 120,
    height: 60,
    shadow: [8, 2, 28],
    border: side === 'left' ? [70, 26, 30, 26] : [30, 26, 70, 26],
    paint: (canvas, w, h) => {
      const direction = side === 'left' ? -1 : 1;
      const x = side === 'left' ? 48 : w - 48;
      const path =
        `M22 0H${w - 22}A22 22 0 0 1 ${w} 22V${h - 22}A22 22 0 0 1 ${w - 22} ${h}H${x + 14}` +
        `Q${x + direction * 4 + 6} ${h + 14} ${x + direction * 16} ${h + 20}Q${x - 6} ${h + 10} ${x - 14} ${h}` +
        `H22A22 22 0 0 1 0 ${h - 22}V22A22 22 0 0 1 22 0Z`;
      const area = [0, 0, w, h] as const;

      canvas.save();
      canvas.translate(0, 5);
      drawShape(canvas, path, area, PLUM, { alpha: 0.4, blur: 3 });
      canvas.restore();
      drawShape(canvas, path, area, verticalGradient('#FFFFFF', '#FFF2D2'));
      drawShape(canvas, path, area, GOLD[3], { line: 2.5 });
    },
  }));
}
