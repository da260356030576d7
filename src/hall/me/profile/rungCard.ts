/*
 * Builds a card for one ladder and fills it with a player's progress. `progressCard` lays out the
 * fixed caption and icon and leaves the other fields blank; `showProgress` finds those fields
 * through the same layout, so the node passed to it must have been built from `progressCard`.
 */
import type { Node } from '../../../engine/Node.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf, withOwnFields } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { LadderProgress } from './ladders.ts';

/**
 * Card with the player's position on one ladder (account level, VIP level, town or dan), and the progress to the next
 * rung.
 */
export const progressCard = withOwnFields((caption: string, icon: string, at: readonly [number, number]) =>
  rowCard(
    { at, size: [420, 122] },
    {
      'icon@Sprite': image(icon, { at: [-158, 0], size: [88, 88] }),
      caption: text(caption, { at: [-102, 32], anchor: [0, 0.5], fontSize: 22, color: INK.second }),
      'rung@Label': text('', {
        at: [196, 32],
        anchor: [1, 0.5],
        size: [210, 32],
        align: 'right',
        fit: 'shrink',
        fontSize: 24,
        weight: 700,
      }),
      'bar@ProgressBar': progress({ at: [47, 0], size: [298, 22], light: true }),
      'count@Label': text('', { at: [47, -30], fontSize: 20, color: INK.second }),
    },
  ),
);

/**
 * A `need` of 0 means the top of the ladder: the bar is full and the text says so, which also
 * avoids dividing by zero. With `now` 50 and `need` 200, the bar is at 0.25 and the text is "50 /
 * 200".
 */
export function showProgress(card: Node, { name, now, need }: LadderProgress): void {
  const { rung, bar, count } = fieldsOf(card, progressCard);
  rung.text = name;
  bar.progress = need ? now / need : 1;
  count.text = need ? `${now} / ${need}` : '满级';
}
