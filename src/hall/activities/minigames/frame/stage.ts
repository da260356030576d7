import type { Node } from '../../../../engine/Node.ts';
import { BlockInput } from '../../../../engine/widgets/BlockInput.ts';
import type { Label } from '../../../../engine/widgets/Label.ts';
import { LargeBackground } from '../../../../engine/widgets/LargeBackground.ts';
import { colorBackdrop, element, image, occluder, screen, text, title } from '../../../../ui/kit/elements/basic.ts';
import { backBtn, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { screenTop } from '../../../../ui/kit/elements/screenTop.ts';
import type { Checked, Element, Fields, Kids } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { slideIn } from '../../../main/edges.ts';

interface TopBarParts {
  top: Node;
  btn_close: Node;
  btn_rule: Node;
  actTime: Label;
}

/** The back button, the game's name, its dates and the button for its rules. */
const topBar = (name: string) =>
  screenTop({
    'btn_close@': backBtn(),
    name: title(name, { at: [-530, -48], anchor: [0, 0.5], edge: { left: 96 }, fontSize: 40 }),
    'actTime@Label': text('', { at: [0, -48], fontSize: 22, color: INK.cream, outline: '#12071F', outlineWidth: 4 }),
    'btn_rule@': roundBtn('art://glyph-help', { at: [590, -48], edge: { right: 22 } }),
  });

/**
 * The layout of a game that fills the screen: a painted background of 1600 x 960, the parts of the game, and above them
 * the bar with the game's name.
 */
export function gameScreen<K extends Kids>(
  name: string,
  background: string | Element<any>,
  kids: K & Checked<K>,
): Element<'UITransform', Fields<K> & TopBarParts> {
  const backdrop = occluder(colorBackdrop('#120A26'));
  const isPicture = typeof background === 'string';
  const ground = isPicture ? image(background, { size: [1600, 960] }) : background;
  const layout = {
    // Fills the space around the background, and keeps taps from reaching the windows below.
    solid: element<'Sprite'>({ size: [2600, 2600] }, (node) => {
      backdrop.build(node);
      node.addComponent(BlockInput);
    }),
    ground: element(ground.place, (node) => {
      ground.build(node);
      // A game's own scene, such as a race course, has to match the parts in front of it.
      node.addComponent(LargeBackground, { keepsHeight: !isPicture });
    }),
    ...kids,
    'top@': topBar(name),
  };

  return screen(layout as Kids) as Element<'UITransform', any>;
}

/** Slides the top bar down into its place. */
export function slideInTopBar(top: Node): void {
  slideIn([{ group: top, fromY: 300 }]);
}
