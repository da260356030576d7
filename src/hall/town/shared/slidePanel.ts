import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Widget } from '../../../engine/widgets/Widget.ts';

/** Moves a panel at an edge so far out of its place, or with 0 back, wherever it is now. */
export function slidePanel(panel: Node, way: number, seconds: number): void {
  stopTweens(panel);
  const { x } = panel;
  panel.need(Widget).align();
  const goal = panel.x + way;
  panel.x = x;
  tween(panel).to(seconds, { x: goal }).start();
}
