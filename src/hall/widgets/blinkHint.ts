import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';

/** How long a hint stays hidden and visible in turn, in seconds. */
const HIDDEN_TIME = 2;
const VISIBLE_TIME = 3;

/** Shows a hint repeatedly. If `isOn` is false, hides it. */
export function blinkHint(hint: Node, isOn: boolean): void {
  stopTweens(hint);
  hint.active = false;
  if (!isOn) return;

  const show = () => {
    hint.active = true;
  };

  const hide = () => {
    hint.active = false;
  };
  tween(hint).delay(HIDDEN_TIME).call(show).delay(VISIBLE_TIME).call(hide).forever().start();
}
