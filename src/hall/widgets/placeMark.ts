import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';

const MEDALS = ['gold', 'silver', 'bronze'];

const NONE = '未上榜';

const sizeOfWords = (said: string) => (said === NONE ? 18 : said.length < 4 ? 26 : 20);

/** Shows a place in a ranking: a medal for the first three, otherwise the number or `said`. 0 means no place. */
export function showRankPlace(node: Node, place: number, said = place ? `${place}` : NONE): void {
  const medal = MEDALS[place - 1];
  const words = node.child('place') ?? buildNode(text('', { weight: 900, color: INK.second }), 'place', node);
  node.ensureComponent(Sprite).picture = medal ? pictureAt(`art://item-medal-${medal}`) : null;
  words.component(Label)!.assign({ text: medal ? '' : said, fontSize: sizeOfWords(said) });
}
