import type { Node } from '../../engine/Node.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';

/** Hides these parts while the button is held, so that the player can see the table. The button may be one of them. */
export function peekWhileHeld(button: Node, ...parts: readonly Node[]): void {
  const setOpacity = (opacity: number) => () => {
    for (const part of parts) part.opacity = opacity;
  };
  listenTouch(button, { start: setOpacity(0), end: setOpacity(255), cancel: setOpacity(255) });
}
