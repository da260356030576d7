import { figureAt } from '../../../engine/animation/figures.ts';
import { Skeleton } from '../../../engine/animation/Skeleton.ts';
import type { Element, NodeProps } from '../layout.ts';
import { element } from './basic.ts';

declare module '../layout.ts' {
  interface Kinds {
    Skeleton: Skeleton;
  }
}

/** An animated figure by address. `loop` names the animation that plays from the start. */
export function skeleton(
  address: string | null,
  options: NodeProps & { loop?: string } = {},
): Element<'Skeleton' | 'UITransform'> {
  return element<'Skeleton'>(options, (node) => {
    const figure = node.addComponent(Skeleton, { figure: address ? figureAt(address) : null });
    if (options.loop) figure.play(options.loop, true);
  });
}
