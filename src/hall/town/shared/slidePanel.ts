import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Widget } from '../../../engine/widgets/Widget.ts';

/**
 * Slides a panel at the screen's edge `distance` units away from its normal position, or back if `distance` is 0.
 * Starts from the panel's current position.
 */
export function slidePanel(panel: Node, distance: number, seconds: number): void {
  stopTweens(panel);

  // The normal position depends on the width of the screen. To find it out, put the panel there for a moment.
  const currentX = panel.x;
  panel.ensureComponent(Widget).align();
  const normalX = panel.x;
  panel.x = currentX;

  tween(panel)
    .to(seconds, { x: normalX + distance })
    .start();
}
