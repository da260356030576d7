/*
 * Builds a badge from a painted plate, two texts and a button component, which lets the whole
 * badge react to clicks.
 */
import { Button } from '../../engine/widgets/Button.ts';
import { drawBox, verticalGradient } from '../../ui/kit/brush.ts';
import { element, image, text } from '../../ui/kit/elements/basic.ts';
import { buildNode, type Element, type NodeProps } from '../../ui/kit/layout.ts';
import { skin } from '../../ui/kit/skin.ts';

const plate = () =>
  skin('age', () => ({
    width: 92,
    height: 108,
    shadow: [4, 0, 8],
    // Paints from back to front. The blue panel ends at y = 68, which leaves the white below it
    // for the caption.
    paint: (canvas) => {
      drawBox(canvas, 0, 4, 92, 108, 14, '#0D0A22', { alpha: 0.5, blur: 2 });
      drawBox(canvas, 0, 0, 92, 108, 14, '#0B2A58');
      drawBox(canvas, 2.5, 2.5, 87, 103, 11.5, '#ffffff');
      drawBox(canvas, 6, 6, 80, 62, 8, verticalGradient('#5DB6F2', '#1F6FC4'));
    },
  }));

/** Badge with the minimum age for players. */
export function ageMark(place: NodeProps): Element<'Button' | 'UITransform'> {
  // `place` comes last, so a caller's `size` replaces the node's default, but the plate image
  // keeps 92 × 108.
  return element<'Button'>({ size: [92, 108], ...place }, (node) => {
    image(plate(), { size: [92, 108] }).build(node);
    buildNode(text('16+', { fontSize: 40, weight: 900, color: '#ffffff', at: [0, 17] }), 'years', node);
    buildNode(text('适龄提示', { fontSize: 20, weight: 700, color: '#134886', at: [0, -32] }), 'words', node);
    node.addComponent(Button);
  });
}
