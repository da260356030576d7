/*
 * Builds a framed picture carousel from layered nodes and hands the parts to `RollingPageView`,
 * which gets the hidden `item` and `toggle` along with the containers `root` and `toggleRoot`. The
 * frame and the marks are painted in code through `skin`.
 */
import type { Picture } from '../../engine/Picture.ts';
import { Mask } from '../../engine/widgets/Mask.ts';
import { Toggle } from '../../engine/widgets/Toggle.ts';
import { drawBox, drawDisc, verticalGradient } from '../../ui/kit/brush.ts';
import { element, group, image } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { buildNode, type Element, type NodeProps } from '../../ui/kit/layout.ts';
import { GOLD } from '../../ui/kit/palette.ts';
import { skin } from '../../ui/kit/skin.ts';
import { solidColor } from '../../ui/kit/skins/parts.ts';
import { RollingPageView } from './RollingPageView.ts';

/** Golden frame with pictures that change in a loop. The pictures are set through its `RollingPageView`. */
export function banner(
  options: NodeProps & {
    size: readonly [width: number, height: number];
    /** Size of the pictures if they are higher than the frame, which then crops them. */
    pictures?: readonly [width: number, height: number];
  },
): Element<'RollingPageView' | 'UITransform'> {
  // Without `pictures`, the pictures are exactly as large as the frame and nothing is cropped.
  const { size, pictures = size } = options;
  return element<'RollingPageView'>(options, (node) => {
    // Plain background, shown until the pictures can be drawn.
    buildNode(image(solidColor('#D9BE98'), { size }), 'ground', node);

    // The mask has the size of the frame, so it cuts off whatever part of a picture is higher.
    const root = buildNode(group({ size }, {}), 'root', node);
    root.addComponent(Mask);
    buildNode(image(framePicture(), { size }), 'frame', node);

    // With a height of 200, y is 16 - 100 = -84, which puts the marks 16 above the bottom edge,
    // measured from the centre.
    const toggleRoot = buildNode(
      autoLayout({ at: [0, 16 - size[1] / 2], size: [10, 16], layout: { spacingX: 8 } }, {}),
      'marks',
      node,
    );

    const item = buildNode(image(null, { size: pictures, hidden: true }), 'item', node);
    const toggle = buildNode(markToggle, 'mark', node);
    node.addComponent(RollingPageView, { root, toggleRoot, item, toggle });
  });
}

const markToggle = element<'Toggle'>({ size: [16, 16], hidden: true }, (node) => {
  const litMark = buildNode(image(markPicture(true)), 'on', node);
  const dimMark = buildNode(image(markPicture(false)), 'off', node);
  // The marks only display a state, so they don't react to touches.
  node.addComponent(Toggle, { mark: litMark, offMark: dimMark, interactable: false });
});

function markPicture(isLit: boolean): Picture {
  // The key contains `isLit` because the two states are painted differently and need separate
  // names.
  return skin(`banner/mark/${isLit}`, () => ({
    width: 14,
    height: 14,
    paint: (canvas) => {
      if (isLit) {
        drawDisc(canvas, 7, 7, 7, GOLD[4]);
        // Radius 5.5 inside radius 7 leaves a rim of 1.5.
        drawDisc(canvas, 7, 7, 5.5, verticalGradient(GOLD[0], GOLD[2]));
      } else {
        drawDisc(canvas, 7, 7, 7, GOLD[4], { alpha: 0.6 });
        drawDisc(canvas, 7, 7, 4, '#FFF3CF', { alpha: 0.7 });
      }
    },
  }));
}

function framePicture(): Picture {
  return skin('banner/frame', () => ({
    width: 40,
    height: 40,
    border: 12,
    paint: (canvas, w, h) => {
      // Canvas strokes are centred on their path. This one reaches 1.5 + 2.5 = 4 inwards and the
      // next one 1.5 + 1.5 = 3, so a thin line of `GOLD[4]` stays visible along the inside.
      drawBox(canvas, 1.5, 1.5, w - 3, h - 3, 2, GOLD[4], { line: 5 });
      drawBox(canvas, 1.5, 1.5, w - 3, h - 3, 2, verticalGradient(GOLD[1], GOLD[3]), { line: 3 });
    },
  }));
}
