import { app } from '../app.ts';
import type { Node } from '../Node.ts';
import { transformOf } from '../widgets/UITransform.ts';

/** Position and size of a node in screen pixels, from the upper left, for elements that the platform places over it. */
export function screenRectOf(node: Node): { left: number; top: number; width: number; height: number } {
  const { x, y, width, height } = transformOf(node).worldBox;
  const { size, scale } = app;

  // In the interface, the origin is in the middle and y points up.
  return {
    left: (x + size.width / 2) * scale,
    top: (size.height / 2 - y - height) * scale,
    width: width * scale,
    height: height * scale,
  };
}
