import { isPaused } from '../animation/pausedNodes.ts';
import { app } from '../app.ts';
import type { Stop } from '../clock.ts';
import type { Node } from '../Node.ts';
import { screenRectOf } from './screenRectOf.ts';

/**
 * Places a page element over a node of the interface and follows the node, because windows move while they open. The
 * element lies above the whole interface, so it is invisible while a window is open in front of its own. Returns a
 * function that removes the element.
 */
export function overlayNode(element: HTMLElement, node: Node): Stop {
  element.style.position = 'fixed';

  let lastPlacement = '';
  const updatePlacement = () => {
    const { left, top, width, height } = screenRectOf(node);
    const isCovered = isPaused(node);
    const placement = `${left} ${top} ${width} ${height} ${isCovered}`;
    if (placement === lastPlacement) return;

    lastPlacement = placement;
    element.style.left = `${left}px`;
    element.style.top = `${top}px`;
    element.style.width = `${width}px`;
    element.style.height = `${height}px`;
    element.style.opacity = isCovered ? '0' : '';
    element.style.pointerEvents = isCovered ? 'none' : '';
  };
  updatePlacement();

  const stop = app.frameEnd.on(updatePlacement);
  document.body.append(element);

  return () => {
    stop();
    element.remove();
  };
}
