import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Widget } from '../../../engine/widgets/Widget.ts';

/**
 * Slides a panel at the screen's edge `distance` units away from its normal position, or back if `distance` is 0.
 * Starts from the panel's current position.
 */
export function slidePanel(panel: Node, distance: number, seconds: number): void {
  // The widget keeps this distance if the screen is resized. Otherwise, the panel would reappear then.
  const widget = panel.ensureComponent(Widget);
  stopTweens(widget);
  tween(widget)
    .to(seconds, { shiftX: distance }, { step: () => widget.align() })
    .start();
}
