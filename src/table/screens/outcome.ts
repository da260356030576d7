import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { titleOf } from '../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../ui/kit/layout.ts';

const WORD_HEIGHT = 118;
/** Name of the node that `showOutcome` adds to a title bar. */
const LETTERING = 'outcome';

const [WON_WORD, LOST_WORD] = ['word-win', 'word-lose'];

/** Returns the name of the lettering for a hand that the player has won or lost; null if the score is 0. */
export function outcomeWord(score: number): string | null {
  if (score === 0) return null;
  return score > 0 ? WON_WORD : LOST_WORD;
}

const addressOf = (word: string) => `art://${word}`;
/** Pictures of the letterings for a won and a lost hand. */
export const OUTCOMES: readonly string[] = [WON_WORD, LOST_WORD].map(addressOf);

/** Shows the lettering with this name in place of a window's title. With null, the title stays. */
export function showOutcome(panel: Node, word: string | null): void {
  const title = titleOf(panel);
  const titleBar = title.parent!;
  const lettering =
    titleBar.child(LETTERING) ??
    buildNode(image(null, { at: [0, 6], size: [WORD_HEIGHT, WORD_HEIGHT] }), LETTERING, titleBar);

  lettering.active = !!word;
  title.active = !word;
  if (!word) return;

  const picture = pictureAt(addressOf(word));
  const aspectRatio = picture ? picture.width / picture.height : 1;
  lettering.component(Sprite)!.picture = picture;
  transformOf(lettering).width = WORD_HEIGHT * aspectRatio;

  stopTweens(lettering);
  lettering.setScale(1.6);
  tween(lettering).to(0.3, { scale: 1 }, { ease: 'backOut' }).start();
}
