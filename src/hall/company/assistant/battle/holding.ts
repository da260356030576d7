import type { Node } from '../../../../engine/Node.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf, withOwnFields } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { showTrend, trendArrow } from './trend.ts';

/**
 * Card that shows one of the assistant's amounts of coins, such as her winnings, and an arrow for whether it has gone
 * up or down.
 */
export const amountCard = withOwnFields((x: number, icon: string, name: string) =>
  card(
    { at: [x, 130], size: [148, 76] },
    {
      icon: image(icon, { at: [-52, 18], size: [26, 26] }),
      name: text(name, { at: [-34, 18], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
      'sum@Label': text('', { at: [-10, -16], size: [112, 34], fit: 'shrink', fontSize: 26, weight: 700 }),
      'mark@Sprite': trendArrow([56, -16]),
    },
  ),
);

/** The arrow points up for a positive `change`, down for a negative one, and is hidden for 0. */
export function showAmount(node: Node, sum: string, change = 0): void {
  const fields = fieldsOf(node, amountCard);
  fields.sum.text = sum;
  showTrend(fields.mark, change);
}
