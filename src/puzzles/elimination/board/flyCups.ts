import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { image } from '../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { playSound } from '../sounds.ts';

/**
 * Positions where the trophy cups pause before they fly to the score, as offsets from the center of their tile group.
 */
const OFFSETS = [
  [-60, 26],
  [13, 40],
  [68, 17],
  [-34, -20],
  [37, -26],
] as const;

/** Animates trophy cups that burst out of each group of a declared hand and fly to the cup next to the score. */
export function flyCups(icon: Node, groups: readonly Vec3[]): void {
  for (const [groupIndex, groupPosition] of groups.entries()) {
    const { x, y } = icon.toLocal(groupPosition);
    for (const [cupIndex, [offsetX, offsetY]] of OFFSETS.entries()) {
      const cup = buildNode(image('art://game-trophy', { at: [x, y], size: [52, 44], scale: 0 }), 'cup', icon);
      tween(cup)
        .delay(0.1 * groupIndex + 0.05 * cupIndex)
        .to(0.2, { scale: 1.1, x: x + offsetX, y: y + offsetY })
        .to(0.2, { scale: 1 })
        .to(0.3, { x: 0, y: 0 }, { ease: 'quadIn' })
        .call(() => {
          playSound('get_gold');
          cup.destroy();
        })
        .start();
    }
  }
}
