import type { Node } from '../../engine/Node.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';

/** As long as the button is held, the table is seen in place of these parts; it may be one of them. */
export function letPeek(button: Node, ...parts: readonly Node[]): void {
  const show = (opacity: number) => () => {
    for (const part of parts) part.opacity = opacity;
  };
  listenTouch(button, { start: show(0), end: show(255), cancel: show(255) });
}
