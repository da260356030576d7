import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { buildNode, type Element, type NodeProps } from '../layout.ts';
import { INK, QUALITIES, type Quality } from '../palette.ts';
import { plusDisc } from '../skins/buttons.ts';
import { capsulePlate, rewardSquare } from '../skins/parts.ts';
import { element, image, text } from './basic.ts';

/** The size of the picture in a reward cell, as a part of the cell's size. */
export const ICON_SIZE = 0.6;

/** Cell that shows a reward. The window fills its picture, `iconOf(cell)`, and its number, `numberOf(cell)`. */
export function rewardCell(
  options: NodeProps & { quality?: Quality; icon?: string; num?: string; side?: number } = {},
): Element<'Sprite' | 'UITransform'> {
  const { quality = 'plain', icon = null, num = '', side = 104 } = options;
  return element<'Sprite'>({ ...options, size: [side, side] }, (node) => {
    image(rewardSquare(quality, side), { size: [side, side] }).build(node);
    buildNode(image(icon, { size: [side * ICON_SIZE, side * ICON_SIZE], at: [0, side * 0.06] }), 'icon', node);

    const outline = QUALITIES[quality][3];
    const textStyle = { fontSize: 22, weight: 900, color: '#ffffff', outline, outlineWidth: 5 } as const;

    // The number is in the lower right corner. On small cells, it needs the whole width to be readable on a phone.
    const margin = side * 0.07;
    const right = side / 2 - margin;
    const bottom = -side / 2;
    const place = { anchor: [1, 0.5], at: [right, bottom + 17], size: [side - 2 * margin, 30] } as const;
    buildNode(text(num, { ...textStyle, ...place, align: 'right', fit: 'shrink' }), 'num', node);
  });
}

/**
 * A dark capsule with an amount: an icon, the number in "num", and a plus unless `plus` is false. The plus isn't a
 * button of its own.
 */
export function balancePill(
  icon: string | null,
  options: NodeProps & { num?: string; plus?: boolean } = {},
): Element<'Sprite' | 'UITransform'> {
  const [width, height] = options.size ?? [168, 42];
  return element<'Sprite'>({ ...options, size: [width, height] }, (node) => {
    image(capsulePlate(height), { size: [width, height] }).build(node);

    // The icon is at the left end, and the plus at the right one.
    const hasPlus = options.plus !== false;
    const left = -width / 2;
    const right = width / 2;
    buildNode(image(icon, { size: [height, height], at: [left + 0.44 * height, 0] }), 'icon', node);
    if (hasPlus) buildNode(image(plusDisc(32), { at: [right - height / 2, -1], size: [32, 35] }), 'plus', node);

    // The number has the space between them, and shrinks to fit there even if the player is rich.
    const numberLeft = left + 0.94 * height;
    const numberRight = hasPlus ? right - height / 2 - 16 : right - 10;
    const numberPlace = {
      at: [(numberLeft + numberRight) / 2, 0],
      size: [numberRight - numberLeft, height],
      fit: 'shrink',
    } as const;
    buildNode(text(options.num, { ...numberPlace, fontSize: 22, weight: 700, color: INK.cream }), 'num', node);
  });
}

/** Sets the number of a capsule or a reward cell. */
export function setNumber(holder: Node, caption: string | number): void {
  numberOf(holder).text = `${caption}`;
}

/** Returns the label with the number of a capsule or a reward cell. */
export const numberOf = (holder: Node): Label => holder.child('num')!.ensureComponent(Label);

/** Shows or hides the plus of a capsule. */
export function showPlus(capsule: Node, isShown: boolean): void {
  capsule.child('plus')!.active = isShown;
}
