import type { Node } from '../../engine/Node.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';
import { dim } from '../kit/elements/basic.ts';
import { buildNode } from '../kit/layout.ts';

/** Hides `parts` while the button is held, so that the player can see the table. The button may be one of them. */
export function peekWhileHeld(button: Node, ...parts: readonly [Node, ...Node[]]): void {
  const setOpacity = (opacity: number) => {
    for (const part of parts) part.opacity = opacity;
  };

  let shield: Node | null = null;
  const hideParts = () => {
    setOpacity(0);
    // Keeps other fingers from pressing buttons that can't be seen now.
    shield = buildNode(dim(0), 'shield', parts[0].parent!);
  };
  const showParts = () => {
    setOpacity(255);
    shield?.destroy();
  };

  listenTouch(button, { start: hideParts, end: showParts, cancel: showParts });
}
