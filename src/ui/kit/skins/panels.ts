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
      const red = verticalGradient([0, '#E2463A'], [TITLE_HEIGHT / h, '#B2212A'], [1, '#8C141F']);
      const sheetHeight = h - TITLE_HEIGHT - FRAME_THICKNESS;
      paintLacquer(canvas, w, h, red);
      paintSheet(canvas, FRAME_THICKNESS, TITLE_HEIGHT, w - 2 * FRAME_THICKNESS, sheetHeight);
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

/** Paints the red frame of a window: its shadow, a dark rim, a golden line, and the red area. */
function paintLacquer(canvas: Canvas, w: number, h: number, red: Paint): void {
  drawBox(canvas, 0, 14, w, h, 30, PLUM, { alpha: 0.6, blur: 10 });
  drawBox(canvas, 0, 0, w, h, 30, LACQUER[3]);
  drawBox(canvas, 3, 3, w - 6, h - 6, 27, diagonalGradient(GOLD[0], GOLD[1], GOLD[3]));
  drawBox(canvas, 6.5, 6.5, w - 13, h - 13, 24, red);
}

/** Paints the light surface for the content of a window: a dark rim, the surface, and a thin line in it. */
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
      // Paint only on the red area of the window's frame.
      canvas.beginPath();
      canvas.roundRect(7, 7, width - 14, TITLE_HEIGHT - 7, [24, 24, 0, 0]);
      canvas.clip();

      // A row of pale begonias is the pattern.
      const centerY = TITLE_HEIGHT / 2 + 2;
      for (let x = 22; x < width; x += 44) {
        drawShape(canvas, begonia(x, centerY, 17), [0, 0, width, TITLE_HEIGHT], '#FFD98A', { line: 2.4, alpha: 0.16 });
      }
      paintTitleBackground(canvas, width, centerY);

      const shine = verticalGradient(withAlpha('#ffffff', 0.28), withAlpha('#ffffff', 0));
      drawBox(canvas, 12, 9, width - 24, 16, 8, shine);

      if (titleWidth) {
        const flowerDistance = titleWidth / 2 + 26;
        paintFlower(canvas, width / 2, centerY, -1, flowerDistance);
        paintFlower(canvas, width / 2, centerY, 1, flowerDistance);
      }
    },
  }));
}

/** Covers the pattern in the middle of a title bar with a soft red ellipse, on which the title is easy to read. */
function paintTitleBackground(canvas: Canvas, width: number, centerY: number): void {
  const red = '#B2212A';
  const softRed = radialGradient([0.5, 0.5, 0.5], [0, red], [0.6, withAlpha(red, 0.9)], [1, withAlpha(red, 0)]);
  const radiusX = width * 0.27;
  const radiusY = TITLE_HEIGHT * 0.42;

  // Radial gradients are always round, so a disc is drawn and flattened.
  canvas.save();
  canvas.translate(width / 2, centerY);
  canvas.scale(1, radiusY / radiusX);
  drawDisc(canvas, 0, 0, radiusX, softRed);
  canvas.restore();
}

/**
 * Paints a golden flower next to a title, with a line that fades out to the side. `x` and `y` are the center of the
 * title, and `side` is -1 for left or 1 for right.
 */
function paintFlower(canvas: Canvas, x: number, y: number, side: -1 | 1, distance: number): void {
  const lineLength = 70;
  const startX = x + side * distance;
  const endX = startX + side * lineLength;
  const fadingGold = canvas.createLinearGradient(startX, 0, endX, 0);
  fadingGold.addColorStop(0, GOLD[1]);
  fadingGold.addColorStop(1, withAlpha(GOLD[1], 0));
  canvas.fillStyle = fadingGold;
  canvas.fillRect(Math.min(startX, endX), y - 1.25, lineLength, 2.5);

  // The flower covers the beginning of the line.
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
      // The shadow, the rim, and the white face.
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

const ROW_RIMS: Record<RowState, string> = { plain: LINE, chosen: '#D9831A', read: '#DCC9A4' };
const ROW_FILLS: Record<RowState, Paint> = {
  plain: verticalGradient('#FFFFFF', '#FFF8E6'),
  chosen: verticalGradient('#FFF0BC', '#FFD271'),
  read: '#F3E7CD',
};

/** Background of a row in a list. */
export function listRow(state: RowState): Picture {
  return skin(`row/${state}`, () => ({
    width: 50,
    height: 60,
    shadow: [0, 0, 3],
    border: 20,
    paint: (canvas, w, h) => {
      // The shadow, the rim, and the face.
      drawBox(canvas, 0, 2.5, w, h, 14, '#9A6A34', { alpha: 0.3 });
      drawBox(canvas, 0, 0, w, h, 14, ROW_RIMS[state]);
      drawBox(canvas, 2, 2, w - 4, h - 4, 12, ROW_FILLS[state]);

      // A selected row also has a white line inside.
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
      const path = bubblePath(w, h, side);
      const area = [0, 0, w, h] as const;

      // The shadow is the same shape, a little lower.
      canvas.save();
      canvas.translate(0, 5);
      drawShape(canvas, path, area, PLUM, { alpha: 0.4, blur: 3 });
      canvas.restore();
      drawShape(canvas, path, area, verticalGradient('#FFFFFF', '#FFF2D2'));
      drawShape(canvas, path, area, GOLD[3], { line: 2.5 });
    },
  }));
}

/** Returns the outline of a speech bubble, clockwise from its upper left corner. The tail is part of its lower edge. */
function bubblePath(w: number, h: number, side: 'left' | 'right'): string {
  const direction = side === 'left' ? -1 : 1;
  const tailX = side === 'left' ? 48 : w - 48;
  const tipX = tailX + direction * 16;
  const tipY = h + 20;
  const corner = 'A22 22 0 0 1';

  // Each side ends with the corner after it. The lower side runs from right to left, and the tail interrupts it.
  const upperSide = `M22 0H${w - 22}${corner} ${w} 22`;
  const rightSide = `V${h - 22}${corner} ${w - 22} ${h}`;
  const downToTip = `H${tailX + 14}Q${tailX + direction * 4 + 6} ${h + 14} ${tipX} ${tipY}`;
  const upFromTip = `Q${tailX - 6} ${h + 10} ${tailX - 14} ${h}`;
  const restOfLowerSide = `H22${corner} 0 ${h - 22}`;
  const leftSide = `V22${corner} 22 0Z`;
  return upperSide + rightSide + downToTip + upFromTip + restOfLowerSide + leftSide;
}
