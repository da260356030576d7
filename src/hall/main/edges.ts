import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Widget } from '../../engine/widgets/Widget.ts';

/** Slides each group in, starting at the given offset outside the screen. */
export function slideIn(groups: readonly (readonly [group: Node, dx: number, dy: number])[]): void {
  for (const [group, dx, dy] of groups) {
    stopTweens(group);
    group.ensureComponent(Widget).align();
    const { x, y } = group;
    group.setPosition(x + dx, y + dy);
    tween(group).to(0.2, { x, y }).start();
  }
}
