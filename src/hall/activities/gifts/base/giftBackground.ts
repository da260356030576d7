import type { Picture } from '../../../../engine/Picture.ts';
import {
  diagonalGradient,
  drawBox,
  drawShape,
  notchedRect,
  radialGradient,
  verticalGradient,
  withAlpha,
} from '../../../../ui/kit/brush.ts';
import { GOLD, PLUM } from '../../../../ui/kit/palette.ts';
import { skin } from '../../../../ui/kit/skin.ts';
import { MOTIFS, type Motif } from './motifs.ts';

/** Background colors: light, main and deep, then the outline of text on them. */
export const BACKGROUND_COLORS = {
  ruby: ['#FF9A6A', '#D8332F', '#8E1520', '#5E0B18'],
  rose: ['#FFB3C4', '#E85A86', '#A32458', '#5E0C32'],
  plum: ['#E4A8F0', '#9A48B8', '#56207A', '#37105F'],
  indigo: ['#9FB4FF', '#4A5BC8', '#262C7E', '#141A52'],
  sea: ['#A8E4FF', '#2F8FD6', '#15508F', '#0C2F6B'],
  lake: ['#A9F0EC', '#2BA0A4', '#0E5C66', '#06343C'],
  jade: ['#B4F5CE', '#2BAF7E', '#0F6A4C', '#06382C'],
  bamboo: ['#E2F2A0', '#86B034', '#48701A', '#26400A'],
  amber: ['#FFE9A0', '#F5A623', '#B4600E', '#6E2C06'],
  copper: ['#FFD0A0', '#D8763A', '#8A3A16', '#4E1C06'],
  night: ['#8A78C8', '#3A2C72', '#1A1340', '#0E0828'],
  dusk: ['#FFC27C', '#C65A62', '#5A2C6A', '#2E1240'],
} as const;
export type BackgroundColor = keyof typeof BACKGROUND_COLORS;

export interface BackgroundLook {
  color: BackgroundColor;
  motif: Motif;
  /** Where the light of the background is, relative to the middle. It usually shines behind the large figure. */
  light?: readonly [x: number, y: number];
}

/** The background of a gift's window: a colored pattern with a light, inside a golden border. */
export function giftBackground(
  [w, h]: readonly [number, number],
  { color, motif, light = [0, 0] }: BackgroundLook,
): Picture {
  const [bright, main, deep, dark] = BACKGROUND_COLORS[color];
  // On the canvas, positions start at the upper left corner, and y points down.
  const lightX = w / 2 + light[0];
  const lightY = h / 2 - light[1];
  const wholeArea = [0, 0, w, h] as const;
  const wholeAreaPath = `M0 0H${w}V${h}H0Z`;

  return skin(`gift/${color}/${motif}/${w}/${h}/${light}`, () => ({
    width: w,
    height: h,
    shadow: [34, 20, 50],
    paint: (canvas) => {
      // The shadow, a dark edge, and the golden border. The next steps paint over the middle of each box.
      drawBox(canvas, 0, 14, w, h, 30, PLUM, { alpha: 0.6, blur: 10 });
      drawBox(canvas, 0, 0, w, h, 30, dark);
      drawBox(canvas, 3, 3, w - 6, h - 6, 27, diagonalGradient(GOLD[0], GOLD[1], GOLD[3]));

      // Until `restore`, nothing is painted over the border.
      canvas.save();
      canvas.beginPath();
      canvas.roundRect(6.5, 6.5, w - 13, h - 13, 24);
      canvas.clip();

      const glow = radialGradient([lightX / w, lightY / h, 0.75], [0, bright], [0.34, main], [1, deep]);
      drawShape(canvas, wholeAreaPath, wholeArea, glow);
      MOTIFS[motif](canvas, w, h, [lightX, lightY]);
      const darkerBottom = verticalGradient([0.6, withAlpha(dark, 0)], [1, withAlpha(dark, 0.55)]);
      drawShape(canvas, wholeAreaPath, wholeArea, darkerBottom);

      canvas.restore();

      const fineLine = notchedRect(15, 15, w - 30, h - 30, 12);
      drawShape(canvas, fineLine, wholeArea, '#FFF4C9', { line: 1.8, alpha: 0.45 });
    },
  }));
}

/** A plate behind a heading on a light card, in the colors of the gift's background. */
export function plaque([w, h]: readonly [number, number], color: BackgroundColor): Picture {
  const [bright, main, deep, dark] = BACKGROUND_COLORS[color];
  return skin(`gift plaque/${color}/${w}/${h}`, () => ({
    width: w,
    height: h,
    paint: (canvas) => {
      drawBox(canvas, 0, 0, w, h, h / 2, dark);
      drawBox(canvas, 2, 2, w - 4, h - 4, h / 2 - 2, verticalGradient(main, deep));
      drawBox(canvas, 8, 4, w - 16, h * 0.34, h * 0.17, withAlpha(bright, 0.4));
    },
  }));
}
