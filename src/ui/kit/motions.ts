import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';

/** Turns a card over. Halfway, when it is seen from its edge, `showOtherSide` changes its picture. */
export function turnOver(card: Node, showOtherSide: () => void, seconds = 0.3): Promise<void> {
  const { scaleY } = card;
  return tween(card)
    .to(seconds / 2, { scaleX: 0 }, { ease: 'sineIn' })
    .call(showOtherSide)
    .to(seconds / 2, { scaleX: scaleY }, { ease: 'sineOut' })
    .ended();
}
