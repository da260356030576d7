import { BlockInput } from '../../engine/widgets/BlockInput.ts';
import { LargeBackground } from '../../engine/widgets/LargeBackground.ts';
import { colorBackdrop, element, fullScreen, image, occluder } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';

/** Painted background of a full-screen window. It also blocks touches on everything below. */
export const nightBackground = (picture: string) =>
  element(fullScreen, (node) => {
    // Hides the hall until the picture has loaded.
    buildNode(occluder(colorBackdrop('#1C0D2B')), 'night', node);
    buildNode(image(picture, { size: [1840, 1104] }), 'picture', node).addComponent(LargeBackground);
    node.addComponent(BlockInput);
  });
