import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { ProgressBar } from '../../../engine/widgets/ProgressBar.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import type { Checked, Kids, NodeProps } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { LadderProgress } from './ladders.ts';

const cardParts = (caption: string, icon: string) => ({
  icon: image(icon, { at: [-158, 0], size: [88, 88] }),
  caption: text(caption, { at: [-102, 32], anchor: [0, 0.5], fontSize: 22, color: INK.second }),
  rung: text('', {
    at: [196, 32],
    anchor: [1, 0.5],
    size: [210, 32],
    align: 'right',
    fit: 'shrink',
    fontSize: 24,
    weight: 700,
  }),
  bar: progress({ at: [47, 0], size: [298, 22], light: true }),
  count: text('', { at: [47, -30], fontSize: 20, color: INK.second }),
});

/**
 * Card with the player's position on one ladder (account level, VIP level, town or dan), and the progress to the next
 * rung.
 */
export const progressCard = <K extends Kids>(caption: string, icon: string, place: NodeProps, kids: K & Checked<K>) =>
  rowCard<K>({ ...place, size: [420, 122] }, { ...cardParts(caption, icon), ...kids });

export function showProgress(card: Node, { name, now, need }: LadderProgress): void {
  card.child('rung')!.component(Label)!.text = name;
  card.child('bar')!.component(ProgressBar)!.progress = need ? now / need : 1;
  card.child('count')!.component(Label)!.text = need ? `${now} / ${need}` : '满级';
}

export const cardIcon = (card: Node) => card.child('icon')!.component(Sprite)!;
