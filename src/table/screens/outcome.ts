import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';

const WORD_HEIGHT = 118;

const [WON_WORD, LOST_WORD] = ['word-win', 'word-lose'];

/** Returns the name of the lettering for a hand that the player has won or lost; null if the score is 0. */
export const outcomeWord = (score: number): string | null => (score > 0 ? WON_WORD : score < 0 ? LOST_WORD : null);

const pictureOf = (word: string) => `art://${word}`;
export const OUTCOMES: readonly string[] = [WON_WORD, LOST_WORD].map(pictureOf);

/** Shows the lettering with this name in place of a window's title. With null, the title stays. */
export function showOutcome(panel: Node, word: string | null): void {
  const bar = panel.child('titleBar')!;
  const node =
    bar.child('outcome') ?? buildNode(image(null, { at: [0, 6], size: [WORD_HEIGHT, WORD_HEIGHT] }), 'outcome', bar);
  node.active = !!word;
  bar.child('title')!.active = !word;
  if (!word) return;
  const picture = pictureAt(pictureOf(word));
  node.component(Sprite)!.picture = picture;
  transformOf(node).width = picture ? (WORD_HEIGHT * picture.width) / picture.height : WORD_HEIGHT;
  stopTweens(node);
  node.setScale(1.6);
  tween(node).to(0.3, { scale: 1 }, { ease: 'backOut' }).start();
}
