import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { type CardColors, cardSkin } from '../../main/cardSkin.ts';

export const BOX_HEIGHT = 372;
/** Height of the dark lower part of a box in the card shop, for texts and the button. */
const PLATE_HEIGHT = 190;

/** Parts shared by all boxes in the card shop: the background, the picture, and the name above it. */
export const boxFace = (width: number) => ({
  'boxBg@Sprite': image(null, { size: [width, BOX_HEIGHT] }),
  'imgSpr@Sprite': image(null, { at: [0, 56], size: [168, 168] }),
  'boxName@Label': text('', { at: [0, 152], font: 'title', fontSize: 32, color: '#ffffff', outlineWidth: 6 }),
});
/** Only used to find the parts by name in a finished box. */
const sampleLayout = group({}, boxFace(0));

interface Face {
  name: string;
  picture: string;
  colors: CardColors;
}

export function showBoxFace(cell: Node, { name, picture, colors }: Face): void {
  const { boxBg, imgSpr, boxName } = fieldsOf(cell, sampleLayout);
  boxBg.picture = cardSkin(colors, transformOf(boxBg.node).width, BOX_HEIGHT, PLATE_HEIGHT);
  imgSpr.picture = pictureAt(picture);
  boxName.assign({ text: name, outline: colors[3] });
}
