import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';

const MEDALS = ['gold', 'silver', 'bronze'];

/** Name of the node with the number. */
const PLACE = 'place';

const UNRANKED = '未上榜';

function fontSizeOf(caption: string): number {
  if (caption === UNRANKED) return 18;
  return caption.length < 4 ? 26 : 20;
}

/** Shows a place in a ranking: a medal for the first three, otherwise a label with the number or `caption`. 0 means no place. */
export function showRankPlace(node: Node, place: number, caption = place ? `${place}` : UNRANKED): Label {
  const medal = MEDALS[place - 1];
  const labelNode = node.child(PLACE) ?? buildNode(text('', { weight: 900, color: INK.second }), PLACE, node);
  const label = labelNode.component(Label)!;
  node.ensureComponent(Sprite).picture = medal ? pictureAt(`art://item-medal-${medal}`) : null;
  label.assign({ text: medal ? '' : caption, fontSize: fontSizeOf(caption) });
  return label;
}
