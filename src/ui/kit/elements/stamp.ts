import type { Picture } from '../../../engine/Picture.ts';
import { disc } from '../brush.ts';
import { buildNode, type Element, type NodeProps } from '../layout.ts';
import { JADE, LACQUER } from '../palette.ts';
import { skin } from '../skin.ts';
import { element, image, text } from './basic.ts';

const INKS = { red: LACQUER[1], jade: JADE[2], grey: '#7A6A60' } as const;
export type StampColor = keyof typeof INKS;

/** Stamped across a card to say that something is done, missed or sold out. The text is the child "text". */
export function stamp(
  caption: string,
  options: NodeProps & { color?: StampColor; side?: number } = {},
): Element<'Sprite' | 'UITransform'> {
  const { color = 'red', side = 92 } = options;
  return element<'Sprite'>({ angle: 14, ...options, size: [side, side] }, (node) => {
    image(stampPicture(color, side), { size: [side, side] }).build(node);
    const fontSize = Math.max(20, Math.round(side * 0.26));
    const look = { font: 'title', fontSize, color: INKS[color], fit: 'shrink' } as const;
    buildNode(text(caption, { ...look, size: [side - 16, side / 2] }), 'text', node);
  });
}

function stampPicture(color: StampColor, side: number): Picture {
  return skin(`stamp/${color}/${side}`, () => ({
    width: side,
    height: side,
    paint: (canvas) => {
      const r = side / 2;
      disc(canvas, r, r, r - 1, '#FFFBEF', { alpha: 0.86 });
      disc(canvas, r, r, r - 2.5, INKS[color], { line: 4 });
      disc(canvas, r, r, r - 8, INKS[color], { line: 1.5 });
    },
  }));
}
