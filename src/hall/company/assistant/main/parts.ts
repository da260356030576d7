import { format } from '../../../../core/tools/numbers.ts';
import type { Skeleton } from '../../../../engine/animation/Skeleton.ts';
import type { Node } from '../../../../engine/Node.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { showItemIcon } from '../../../../services/player/showItemIcon.ts';
import { image, setText, text } from '../../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { badgePlate } from '../../../../ui/kit/skins/parts.ts';

/** An item's icon with the number of items that something costs. */
export const costLayout = autoLayout(
  { layout: { spacingX: 4 } },
  {
    'icon@Sprite': image(null, { size: [30, 30] }),
    'count@Label': text('', { fontSize: 22, weight: 700, color: INK.second }),
  },
);

export function showCost(node: Node, { item, count }: { item: number; count: number }): void {
  const parts = fieldsOf(node, costLayout);
  void showItemIcon(parts.icon, item);
  parts.count.text = format(count);
}

/** Names and badge colors of the assistants' qualities, starting with quality 1. */
const QUALITIES = [
  { name: '普通', color: 'bronze' },
  { name: '高级', color: 'jade' },
  { name: '精英', color: 'violet' },
] as const;

/**
 * Shows an assistant's quality as the color and text of a badge. `badge` must have been created with the function
 * `badge`.
 */
export function showQuality(badge: Node, quality: number): void {
  const { name, color } = QUALITIES[quality - 1] ?? QUALITIES.at(-1)!;
  badge.component(Sprite)!.picture = badgePlate(color, 30, false);
  setText(badge, name);
}

/** Makes a button pulse to draw attention to it. */
export function setPulsing(button: Node, on: boolean): void {
  stopTweens(button);
  button.opacity = 255;
  if (on) tween(button).to(0.5, { opacity: 130 }).to(0.5, { opacity: 255 }).delay(1).forever().start();
}

/** Shows the node, plays its animation once, and hides the node again. */
export async function playOnce(figure: Skeleton): Promise<void> {
  figure.node.active = true;
  await figure.playOnce('animation');
  figure.node.active = false;
}
