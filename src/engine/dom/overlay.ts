import { app } from '../app.ts';
import type { Stop } from '../clock.ts';
import type { Node } from '../Node.ts';
import { screenRectOf } from './screenRectOf.ts';

/** Places a page element over a node of the interface and follows the node, because windows move while they open. */
export function overlayNode(element: HTMLElement, node: Node): Stop {
  element.style.position = 'fixed';

  let lastPlacement = '';
  const updatePlacement = () => {
    const placement = Object.entries(screenRectOf(node)).map(([side, length]) => [side, `${length}px`]);
    if (lastPlacement === `${placement}`) return;
    lastPlacement = `${placement}`;
    Object.assign(element.style, Object.fromEntries(placement));
  };
  updatePlacement();

  const stop = app.frameEnd.on(updatePlacement);
  document.body.append(element);

  return () => {
    stop();
    element.remove();
  };
}
