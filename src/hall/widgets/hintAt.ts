import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';

/** Lets a hint come and go, 2 s away and 3 s there, or puts it away. */
export function hintAt(hint: Node, isOn: boolean): void {
  stopTweens(hint);
  hint.active = false;
  const show = (on: boolean) => () => {
    hint.active = on;
  };
  if (isOn) tween(hint).delay(2).call(show(true)).delay(3).call(show(false)).forever().start();
}
