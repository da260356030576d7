import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';

/** Shows a hint repeatedly, hidden for 2 s and visible for 3 s. If `isOn` is false, hides it. */
export function blinkHint(hint: Node, isOn: boolean): void {
  stopTweens(hint);
  hint.active = false;
  const setVisible = (isVisible: boolean) => () => {
    hint.active = isVisible;
  };
  if (isOn) tween(hint).delay(2).call(setVisible(true)).delay(3).call(setVisible(false)).forever().start();
}
