/*
 * Builds a square, tilted stamp: a ringed disc with a caption over it in the same color. `stamp`
 * gets the disc from `stampPicture`, which asks `skin` for a picture under a key made of color and
 * side, the two inputs that the painting depends on.
 */
import type { Picture } from '../../../engine/Picture.ts';
import { drawDisc } from '../brush.ts';
import { buildNode, type Element, type NodeProps } from '../layout.ts';
import { JADE, LACQUER } from '../palette.ts';
import { skin } from '../skin.ts';
import { element, image, text } from './basic.ts';

const STAMP_COLORS = { red: LACQUER[1], jade: JADE[2], grey: '#7A6A60' } as const;
type StampColor = keyof typeof STAMP_COLORS;

/** Stamped across a card to say that something is done, missed or sold out. The text is the child "text". */
export function stamp(
  caption: string,
  options: NodeProps & { color?: StampColor; side?: number } = {},
): Element<'Sprite' | 'UITransform'> {
  const { color = 'red', side = 92 } = options;
  // The tilt comes before `options`, so a caller can change it; the size comes after, so `side`
  // wins over a given `size`.
  return element<'Sprite'>({ angle: 14, ...options, size: [side, side] }, (node) => {
    image(stampPicture(color, side), { size: [side, side] }).build(node);
    // A side of 92 gives 24, and small stamps stay at 20.
    const fontSize = Math.max(20, Math.round(side * 0.26));
    const textStyle = { font: 'title', fontSize, color: STAMP_COLORS[color], fit: 'shrink' } as const;
    buildNode(text(caption, { ...textStyle, size: [side - 16, side / 2] }), 'text', node);
  });
}

/** A light disc with two colored rings. */
function stampPicture(color: StampColor, side: number): Picture {
  return skin(`stamp/${color}/${side}`, () => ({
    width: side,
    height: side,
    paint: (canvas) => {
      const radius = side / 2;
      drawDisc(canvas, radius, radius, radius - 1, '#FFFBEF', { alpha: 0.86 });
      drawDisc(canvas, radius, radius, radius - 2.5, STAMP_COLORS[color], { line: 4 });
      drawDisc(canvas, radius, radius, radius - 8, STAMP_COLORS[color], { line: 1.5 });
    },
  }));
}
