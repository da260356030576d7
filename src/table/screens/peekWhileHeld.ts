import type { Node } from '../../engine/Node.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';

/** Hides these parts while the button is held, so that the player can see the table. The button may be one of them. */
export function peekWhileHeld(button: Node, ...parts: readonly Node[]): void {
  const show = (opacity: number) => () => {
    for (const part of parts) part.opacity = opacity;
  };
  listenTouch(button, { start: show(0), end: show(255), cancel: show(255) });
}
