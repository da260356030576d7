import { figureAt } from '../../../engine/animation/figures.ts';
import { Skeleton } from '../../../engine/animation/Skeleton.ts';
import { inTime } from '../../../engine/inTime.ts';
import type { Node } from '../../../engine/Node.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { make, type Place } from '../../../ui/kit/layout.ts';

const FIGURES = 'effspine://';

/** What is shown never ends when its node goes before: nobody waits longer than so many seconds. */
export const atMost = (seconds: number, shown: Promise<unknown>): Promise<void> =>
  inTime(shown, 1000 * seconds).then(
    () => {},
    () => {},
  );

/** A figure of the town by its name, as the effects and the pets are. */
export function getEffectSpine(node: Node, name: string): Skeleton {
  const figure = node.need(Skeleton);
  figure.figure = figureAt(FIGURES + name);
  return figure;
}

/** Plays an effect once over all else in `parent`, and takes it away. */
export async function playEffect(
  parent: Node,
  name: string,
  place: Place = {},
  animation = 'animation',
): Promise<void> {
  const node = make(skeleton(FIGURES + name, place), name, parent);
  await atMost(3, node.need(Skeleton).once(animation));
  node.destroy();
}
