/*
 * Paints a begonia on a 20 by 20 canvas and wraps the picture in an image element of the same
 * size.
 */
import { begonia, drawShape } from '../brush.ts';
import type { Element, NodeProps } from '../layout.ts';
import { LACQUER } from '../palette.ts';
import { skin } from '../skin.ts';
import { image } from './basic.ts';

/** The small red begonia in front of a heading. */
export function flower(place: NodeProps = {}): Element<'Sprite' | 'UITransform'> {
  const picture = skin('flower', () => ({
    width: 20,
    height: 20,
    paint: (canvas) => drawShape(canvas, begonia(10, 10, 9), [0, 0, 20, 20], LACQUER[1]),
  }));
  // `place` is spread last, so its `size` replaces the default.
  return image(picture, { size: [20, 20], ...place });
}
