import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';

/** Resolves when the node is fully visible. */
export function fadeIn(node: Node, seconds: number, x = node.x): Promise<void> {
  stopTweens(node);
  node.active = true;
  node.opacity = 0;
  return tween(node).to(seconds, { x, opacity: 255 }).ended();
}

export function fadeOut(node: Node, seconds: number, x = node.x): void {
  stopTweens(node);
  const hide = () => {
    node.active = false;
  };
  tween(node).to(seconds, { x, opacity: 0 }).call(hide).start();
}

/** Shakes the node twice, with a pause in between. */
export function shakeTwice(node: Node): void {
  tween(node)
    .to(0.1, { angle: 5 })
    .to(0.1, { angle: -5 })
    .repeat(3)
    .to(0.05, { angle: 0 })
    .delay(0.4)
    .repeat(2)
    .start();
}
