import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';

/** Shows a hint repeatedly, hidden for 2 s and visible for 3 s. If `isOn` is false, hides it. */
export function blinkHint(hint: Node, isOn: boolean): void {
  stopTweens(hint);
  hint.active = false;
  const show = (on: boolean) => () => {
    hint.active = on;
  };
  if (isOn) tween(hint).delay(2).call(show(true)).delay(3).call(show(false)).forever().start();
}
