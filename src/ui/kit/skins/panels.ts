import type { Picture } from '../../../engine/Picture.ts';
import {
  begonia,
  box,
  type Canvas,
  diagonalGradient,
  disc,
  notchedRect,
  type Paint,
  radialGradient,
  shape,
  verticalGradient,
  withAlpha,
} from '../brush.ts';
import { GOLD, LACQUER, LINE, PAPER, PLUM } from '../palette.ts';
import { skin } from '../skin.ts';

/** Height of a window's title bar, and the paper's distance from the other edges. */
export const TITLE = 74;
export const EDGE = 12;

/** A window's lacquer frame with its paper. `titleBar` is placed on top of it. */
export function windowFrame(): Picture {
  return skin('window', () => ({
    width: 200,
    height: TITLE + 130,
    shadow: [34, 20, 50],
    border: [60, TITLE + 30, 60, 50],
    paint: (canvas, w, h) => {
      paintLacquer(canvas, w, h, verticalGradient([0, '#E2463A'], [TITLE / h, '#B2212A'], [1, '#8C141F']));
      paintSheet(canvas, EDGE, TITLE, w - 2 * EDGE, h - TITLE - EDGE);
    },
  }));
}

/** A window without a title bar, where the paper fills the whole frame. */
export function plainFrame(): Picture {
  return skin('window/plain', () => ({
    width: 200,
    height: 200,
    shadow: [34, 20, 50],
    border: 60,
    paint: (canvas, w, h) => {
      paintLacquer(canvas, w, h, verticalGradient('#E2463A', '#8C141F'));
      paintSheet(canvas, EDGE, EDGE, w - 2 * EDGE, h - 2 * EDGE);
    },
  }));
}

function paintLacquer(canvas: Canvas, w: number, h: number, red: Paint): void {
  box(canvas, 0, 14, w, h, 30, PLUM, { alpha: 0.6, blur: 10 });
  box(canvas, 0, 0, w, h, 30, LACQUER[3]);
  box(canvas, 3, 3, w - 6, h - 6, 27, diagonalGradient(GOLD[0], GOLD[1], GOLD[3]));
  box(canvas, 6.5, 6.5, w - 13, h - 13, 24, red);
}

function paintSheet(canvas: Canvas, x: number, y: number, w: number, h: number): void {
  box(canvas, x + 1, y, w - 2, h, 18, GOLD[4], { alpha: 0.75 });
  box(canvas, x + 2.5, y + 2, w - 5, h - 3.5, 16.5, verticalGradient(PAPER[0], PAPER[1]));
  shape(canvas, notchedRect(x + 9, y + 9, w - 18, h - 18, 10), [x, y, w, h], LINE, { line: 1.8, alpha: 0.85 });
}

/**
 * Pattern, light and flowers of a title bar of this width. `title` is the width of the title, which fits between the
 * flowers.
 */
export function titleBar(width: number, title: number): Picture {
  return skin(`title/${width}/${title}`, () => ({
    width,
    height: TITLE,
    paint: (canvas) => {
      canvas.beginPath();
      canvas.roundRect(7, 7, width - 14, TITLE - 7, [24, 24, 0, 0]);
      canvas.clip();
      const middle = TITLE / 2 + 2;
      for (let x = 22; x < width; x += 44) {
        shape(canvas, begonia(x, middle, 17), [0, 0, width, TITLE], '#FFD98A', { line: 2.4, alpha: 0.16 });
      }
      const glow = radialGradient(
        [0.5, 0.5, 0.5],
        [0, '#B2212A'],
        [0.6, withAlpha('#B2212A', 0.9)],
        [1, withAlpha('#B2212A', 0)],
      );
      canvas.save();
      canvas.translate(width / 2, middle);
      canvas.scale(1, (TITLE * 0.42) / (width * 0.27));
      disc(canvas, 0, 0, width * 0.27, glow);
      canvas.restore();
      box(canvas, 12, 9, width - 24, 16, 8, verticalGradient(withAlpha('#ffffff', 0.28), withAlpha('#ffffff', 0)));
      if (title) for (const side of [-1, 1]) paintFlower(canvas, width / 2, middle, side, title / 2 + 26);
    },
  }));
}

function paintFlower(canvas: Canvas, x: number, y: number, side: number, distance: number): void {
  const start = x + side * distance;
  const tail = canvas.createLinearGradient(start, 0, start + side * 70, 0);
  tail.addColorStop(0, GOLD[1]);
  tail.addColorStop(1, withAlpha(GOLD[1], 0));
  canvas.fillStyle = tail;
  canvas.fillRect(Math.min(start, start + side * 70), y - 1.25, 70, 2.5);
  const flower = x + side * (distance - 4);
  const area = [flower - 11, y - 11, 22, 22] as const;
  shape(canvas, begonia(flower, y, 11), area, GOLD[1]);
  shape(canvas, begonia(flower, y, 11), area, LACQUER[3], { line: 2 });
  disc(canvas, flower, y, 3, LACQUER[2]);
}

/** A card of white paper on a window's paper, which groups elements. */
export function card(): Picture {
  return skin('card', () => ({
    width: 60,
    height: 60,
    shadow: [0, 0, 2],
    border: 22,
    paint: (canvas, w, h) => {
      box(canvas, 0, 2, w, h, 16, '#B98A4C', { alpha: 0.35 });
      box(canvas, 0, 0, w, h, 16, LINE);
      box(canvas, 2, 2, w - 4, h - 4, 14, verticalGradient('#FFFFFF', '#FFF8E6'));
    },
  }));
}

/** The sunken tray below rewards. */
export function tray(): Picture {
  return skin('tray', () => ({
    width: 50,
    height: 50,
    border: 20,
    paint: (canvas, w, h) => {
      box(canvas, 0, 0, w, h, 16, '#F3DDB0');
      box(canvas, 1, 1, w - 2, h - 2, 15, '#C79A5E', { alpha: 0.3, line: 1.5 });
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
      box(canvas, 0, 2.5, w, h, 14, '#9A6A34', { alpha: 0.3 });
      box(canvas, 0, 0, w, h, 14, rim);
      box(canvas, 2, 2, w - 4, h - 4, 12, fill);
      if (state === 'chosen') box(canvas, 5, 5, w - 10, h - 10, 9, '#ffffff', { line: 1.6, alpha: 0.8 });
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
      const d = side === 'left' ? -1 : 1;
      const x = side === 'left' ? 48 : w - 48;
      const path =
        `M22 0H${w - 22}A22 22 0 0 1 ${w} 22V${h - 22}A22 22 0 0 1 ${w - 22} ${h}H${x + 14}` +
        `Q${x + d * 4 + 6} ${h + 14} ${x + d * 16} ${h + 20}Q${x - 6} ${h + 10} ${x - 14} ${h}` +
        `H22A22 22 0 0 1 0 ${h - 22}V22A22 22 0 0 1 22 0Z`;
      const area = [0, 0, w, h] as const;
      canvas.save();
      canvas.translate(0, 5);
      shape(canvas, path, area, PLUM, { alpha: 0.4, blur: 3 });
      canvas.restore();
      shape(canvas, path, area, verticalGradient('#FFFFFF', '#FFF2D2'));
      shape(canvas, path, area, GOLD[3], { line: 2.5 });
    },
  }));
}
