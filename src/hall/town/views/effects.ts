import { figureAt } from '../../../engine/animation/figures.ts';
import { Skeleton } from '../../../engine/animation/Skeleton.ts';
import type { Node } from '../../../engine/Node.ts';
import { withTimeout } from '../../../engine/withTimeout.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { buildNode, type NodeProps } from '../../../ui/kit/layout.ts';

const FIGURE_PREFIX = 'effspine://';

/** Effects of the town, with the names of their figures. */
export const Effect = {
  LIGHT_BURST: 'baoxianxiang',
  PET_LEVEL_UP: 'chongwushengji',
  BUILDING_UPGRADE: 'levelup',
  BOMB_EXPLOSION: 'zhadantuxi',
  MISSILE: 'huojian',
  MISSILE_EXPLOSION: 'baozha',
  SHIELD: 'hudun',
} as const;

/** Animations of `Effect.MISSILE`, named after the side of the sky from which it comes. */
export const MISSILE_FROM_LEFT = 'animation';
export const MISSILE_FROM_RIGHT = 'animation_right';

const ignoreOutcome = () => {};

/**
 * Waits for an animation, but at most `seconds`, because an animation never ends if its node is removed first. Never
 * throws: an animation that fails has ended, too.
 */
export const waitAtMost = (seconds: number, finished: Promise<unknown>): Promise<void> =>
  withTimeout(finished, 1000 * seconds).then(ignoreOutcome, ignoreOutcome);

/** Shows a figure of the town, such as an effect or a pet, by its name. */
export function getEffectSpine(node: Node, name: string): Skeleton {
  const figure = node.ensureComponent(Skeleton);
  figure.figure = figureAt(FIGURE_PREFIX + name);
  return figure;
}

/** Plays an effect once in front of everything else in `parent`, then removes it. */
export async function playEffect(
  parent: Node,
  name: string,
  place: NodeProps = {},
  animation = 'animation',
): Promise<void> {
  const node = buildNode(skeleton(FIGURE_PREFIX + name, place), name, parent);
  await waitAtMost(3, node.ensureComponent(Skeleton).playOnce(animation));
  node.destroy();
}
