import { app } from '../src/engine/app.ts';
import { Node } from '../src/engine/Node.ts';
import { touches } from '../src/engine/touch/touches.ts';
import { transformOf } from '../src/engine/widgets/UITransform.ts';

/**
 * Helpers for tests: nodes to touch, and fingers that touch them. All points are in design units from the center of the
 * screen.
 */
export function addBox(
  name: string,
  parent: Node = app.scene.canvas,
  size: readonly [width: number, height: number] = [200, 100],
  at: readonly [x: number, y: number] = [0, 0],
): Node {
  const node = parent.add(new Node(name).setPosition(...at));
  transformOf(node).setSize(...size);
  return node;
}

type Point = [id: number, x: number, y: number];
const toScreenPoint = (x: number, y: number, id: number): Point => {
  const { width, height } = app.screen;
  return [id, width / 2 + x * app.scale, height / 2 - y * app.scale];
};

export const down = (x: number, y: number, id = 1) => touches.start(...toScreenPoint(x, y, id));
export const move = (x: number, y: number, id = 1) => touches.move(...toScreenPoint(x, y, id));
export const up = (x: number, y: number, id = 1) => touches.end(...toScreenPoint(x, y, id));

export function tap(x: number, y: number): void {
  down(x, y);
  up(x, y);
}

/** Lifts all fingers and clears the screen. */
export function resetScreen(): void {
  for (const id of [1, 2]) touches.cancel(id);
  app.scene.canvas.removeChildren();
  app.resize(1280, 720);
}
