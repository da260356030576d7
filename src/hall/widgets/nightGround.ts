import { BlockInput } from '../../engine/widgets/BlockInput.ts';
import { curtain, element, fullScreen, image, veil } from '../../ui/kit/elements/basic.ts';
import { make } from '../../ui/kit/layout.ts';

/** Painted background of a full-screen window, larger than any screen. */
export const nightGround = (picture: string) =>
  element(fullScreen, (node) => {
    // Hides the hall until the picture has loaded.
    make(curtain(veil('#1C0D2B')), 'night', node);
    make(image(picture, { size: [1840, 1104] }), 'picture', node);
    node.addComponent(BlockInput);
  });
