import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { buildNode, type Element, type NodeProps } from '../layout.ts';
import { BADGE_COLORS, type BadgeColor, badgePlate, type FlagColor, flagRibbon, redDot } from '../skins/parts.ts';
import { element, image, setText, text } from './basic.ts';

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

/** Shows a count on a dot that has a number. The dot is hidden if the count is 0. */
export function showDotCount(node: Node, count: number): void {
  node.active = count > 0;
  node.child('number')!.component(Label)!.text = count > 9 ? '9+' : `${count}`;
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
