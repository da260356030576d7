import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';

/** Turns a card over; `change` gives it its other side while it stands on its edge. */
export function turnOver(card: Node, change: () => void, seconds = 0.3): Promise<void> {
  const { scaleY } = card;
  return tween(card)
    .to(seconds / 2, { scaleX: 0 }, { ease: 'sineIn' })
    .call(change)
    .to(seconds / 2, { scaleX: scaleY }, { ease: 'sineOut' })
    .ended();
}
