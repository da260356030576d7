import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Widget } from '../../engine/widgets/Widget.ts';

interface SlidingGroup {
  group: Node;
  /** Where the group of elements is when it starts to slide into the screen, relative to its final position. */
  fromX?: number;
  fromY?: number;
}

/** Slides groups of elements from outside the screen to their final positions. */
export function slideIn(groups: readonly SlidingGroup[]): void {
  for (const { group, fromX = 0, fromY = 0 } of groups) {
    stopTweens(group);
    // The final position depends on the size of the screen, which may change while the group moves.
    const widget = group.ensureComponent(Widget);
    widget.align();
    const { x, y } = group;

    group.setPosition(x + fromX, y + fromY);
    tween(group)
      .to(0.2, { x, y })
      .call(() => widget.align())
      .start();
  }
}
