import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { buildNode, type Element, type NodeProps } from '../layout.ts';
import { INK, QUALITIES, type Quality } from '../palette.ts';
import { plusDisc } from '../skins/buttons.ts';
import {
  BADGE_COLORS,
  type BadgeColor,
  badgePlate,
  capsulePlate,
  type FlagColor,
  flagRibbon,
  redDot,
  rewardSquare,
} from '../skins/parts.ts';
import { element, image, setText, text } from './basic.ts';

/** The size of the picture in a reward cell, as a part of the cell's size. */
export const ICON_SIZE = 0.6;

/** Cell that shows a reward. The picture is the child "icon" and the number the child "num"; the window fills both. */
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

    // The icon is at the left end, and the plus at the right one. The middle of the capsule is at 0.
    const hasPlus = options.plus !== false;
    const iconX = height * 0.44 - width / 2;
    const plusX = (width - height) / 2;
    buildNode(image(icon, { size: [height, height], at: [iconX, 0] }), 'icon', node);

    // The number shrinks to fit between them, even if the player is rich. Without a plus, it is further to the right.
    const iconSpace = height * 0.94;
    const plusSpace = hasPlus ? height / 2 + 16 : 10;
    const numberX = hasPlus ? 0 : height * 0.42;
    const numberPlace = { at: [numberX, 0], size: [width - iconSpace - plusSpace, height], fit: 'shrink' } as const;
    buildNode(text(options.num, { ...numberPlace, fontSize: 22, weight: 700, color: INK.cream }), 'num', node);

    if (hasPlus) buildNode(image(plusDisc(32), { at: [plusX, -1], size: [32, 35] }), 'plus', node);
  });
}

/** Sets the number of a capsule or a reward cell. */
export function setNumber(holder: Node, caption: string | number): void {
  holder.child('num')!.ensureComponent(Label).text = `${caption}`;
}

const dotNodes = new WeakSet<Node>();

/** Whether a red dot is visible on the node or on any node in it. */
export const hasDot = (node: Node): boolean =>
  node.children.some((child) => child.active && (dotNodes.has(child) || hasDot(child)));

/** A red dot, in the upper right corner unless placed elsewhere. If it has a number, the text is the child "number". */
export function dot(options: NodeProps & { number?: string } = {}): Element<'Sprite' | 'UITransform'> {
  const hasNumber = options.number !== undefined;
  const size = hasNumber ? 28 : 18;
  // A quarter of the dot is outside the corner.
  const corner = { right: -size / 4, top: -size / 4 };
  const place = options.at ? options : { edge: corner, ...options };

  return element<'Sprite'>({ ...place, size: [size, size] }, (node) => {
    dotNodes.add(node);
    image(redDot(hasNumber), { size: [size, size] }).build(node);
    if (hasNumber) buildNode(text(options.number, { fontSize: 20, weight: 900, color: '#ffffff' }), 'number', node);
  });
}

/** How much wider a flag's ribbon is than its text. */
const FLAG_PADDING = 26;

/** A small ribbon such as "热门". It is usually placed so that it extends a little beyond a card's left edge. */
export function flag(
  label: string,
  color: FlagColor = 'red',
  place: NodeProps = {},
): Element<'Sprite' | 'UITransform'> {
  const textStyle = { fontSize: 20, weight: 700, color: '#ffffff', outline: '#3a0410', outlineWidth: 4 } as const;
  return element<'Sprite'>(place, (node) => {
    const caption = buildNode(text(label, { ...textStyle, at: [-3, 3] }), 'text', node);
    transformOf(node).setSize(transformOf(caption).width + FLAG_PADDING, 36);
    node.addComponent(Sprite, { kind: 'nine', picture: flagRibbon(color) });
  });
}

/** The flags that the server identifies by a number, starting with 1. */
export const RIBBONS = [flag('热门', 'red'), flag('新品', 'jade'), flag('超值', 'gold'), flag('限时', 'red')];

/** Changes a flag's text. The flag grows to the right with it, and is hidden if the text is empty. */
export function setFlag(node: Node, caption: string): void {
  const size = transformOf(node);
  const previousWidth = size.width;
  node.active = !!caption;
  setText(node, caption);
  size.width = transformOf(node.child('text')!).width + FLAG_PADDING;

  // The node's position is that of its center. To keep the left edge in place, the node moves by half of the growth.
  node.x += (size.width - previousWidth) / 2;
}

/** How much wider a badge is than its text. */
const BADGE_PADDING = 24;

/** A small colored plate with a text, such as a rank or "VIP6". */
export function badge(
  label: string,
  color: BadgeColor = 'gold',
  options: NodeProps & { round?: boolean } = {},
): Element<'Sprite' | 'UITransform'> {
  const height = options.size?.[1] ?? 30;
  return element<'Sprite'>(options, (node) => {
    const textElement = text(label, { fontSize: 20, weight: 700, color: BADGE_COLORS[color].text });
    const caption = buildNode(textElement, 'text', node);
    if (!options.size) transformOf(node).setSize(transformOf(caption).width + BADGE_PADDING, height);
    node.addComponent(Sprite, { kind: 'nine', picture: badgePlate(color, height, options.round ?? false) });
  });
}

/** Changes a badge's text and adjusts its width. The badge is hidden if the text is empty. */
export function setBadge(node: Node, caption: string): void {
  node.active = !!caption;
  setText(node, caption);
  transformOf(node).width = transformOf(node.child('text')!).width + BADGE_PADDING;
}
