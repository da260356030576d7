import { app } from '../app.ts';
import type { Stop } from '../clock.ts';
import type { Node } from '../Node.ts';
import { sizeOf } from '../widgets/UITransform.ts';

/** Lays a page element over a node of the interface, and follows it: windows move while they open. */
export function layOver(element: HTMLElement, node: Node): Stop {
  element.style.position = 'fixed';
  let frame = 0;
  let placed = '';
  const follow = () => {
    const box = sizeOf(node).worldBox;
    const { width, height } = app.screen;
    const place = [
      box.x * app.scale + width / 2,
      height / 2 - (box.y + box.height) * app.scale,
      box.width * app.scale,
      box.height * app.scale,
    ];
    if (placed !== `${place}`) {
      const [left, top, wide, high] = place.map((length) => `${length}px`);
      Object.assign(element.style, { left, top, width: wide, height: high });
      placed = `${place}`;
    }
    frame = requestAnimationFrame(follow);
  };
  follow();
  document.body.append(element);
  return () => {
    cancelAnimationFrame(frame);
    element.remove();
  };
}
