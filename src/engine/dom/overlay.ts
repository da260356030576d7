import { app } from '../app.ts';
import type { Stop } from '../clock.ts';
import type { Node } from '../Node.ts';
import { sizeOf } from '../widgets/UITransform.ts';

/** Lays a page element over a node of the interface and keeps it there. */
export function layOver(element: HTMLElement, node: Node): Stop {
  const place = () => {
    const box = sizeOf(node).worldBox;
    const { width, height } = app.screen;
    element.style.cssText += `;position:fixed;left:${box.x * app.scale + width / 2}px;top:${height / 2 - (box.y + box.height) * app.scale}px;width:${box.width * app.scale}px;height:${box.height * app.scale}px`;
  };
  place();
  document.body.append(element);
  const stop = app.resized.on(place);
  return () => {
    stop();
    element.remove();
  };
}
