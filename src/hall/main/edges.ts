import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { Widget } from '../../engine/widgets/Widget.ts';

/** Phones longer than this have round corners and a notch, which take so much at either end. */
const LONG = 1.8;
const NOTCH = 75;

/** Keeps what stands at the edges clear of a long phone's ends. */
export function fitRoot(root: Node, screen: Node): void {
  const { width, height } = sizeOf(screen);
  const inset = width / height > LONG ? NOTCH : 0;
  root.need(Widget).assign({ left: inset, right: inset });
  // What hangs on its edges may stand already.
  for (const widget of root.componentsBelow(Widget)) widget.align();
}

/** The groups slide in, each from that far outside. */
export function slideIn(groups: readonly (readonly [group: Node, dx: number, dy: number])[]): void {
  for (const [group, dx, dy] of groups) {
    stopTweens(group);
    group.need(Widget).align();
    const { x, y } = group;
    group.setPosition(x + dx, y + dy);
    tween(group).to(0.2, { x, y }).start();
  }
}
