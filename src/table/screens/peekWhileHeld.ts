import type { Node } from '../../engine/Node.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';

/** Hides `parts` while the button is held, so that the player can see the table. The button may be one of them. */
export function peekWhileHeld(button: Node, ...parts: readonly Node[]): void {
  const setOpacity = (opacity: number) => {
    for (const part of parts) part.opacity = opacity;
  };
  const hideParts = () => setOpacity(0);
  const showParts = () => setOpacity(255);
  listenTouch(button, { start: hideParts, end: showParts, cancel: showParts });
}
