import { Container, Sprite as Quad } from 'pixi.js';
import { app } from '../engine/app.ts';
import { pictureAt } from '../engine/assets/pictures.ts';
import { Change, changes } from '../engine/changes.ts';
import { Node } from '../engine/Node.ts';
import { textures } from '../engine/view/flat/textures.ts';
import type { Screen } from '../engine/view/Screen.ts';
import { Sprite } from '../engine/widgets/Sprite.ts';
import { costRatio, measureFrame } from './timed.ts';

const COUNT = 2000;
const MOVING = 200;

const place = (i: number) => [(i % 50) * 24 - 600, Math.floor(i / 50) * 16 - 320] as const;

/** Compares the frame times of the interface with each other and with those of the same scene drawn directly. */
export function flatBench(view: Screen): Record<string, number> {
  const picture = pictureAt('art://item-coin')!;
  const holder = app.scene.canvas.add(new Node('bench'));
  const nodes = Array.from({ length: COUNT }, (_, i) => {
    const node = holder.add(new Node().setPosition(...place(i)));
    node.addComponent(Sprite).showFull(picture);
    return node.setScale(0.15);
  });
  const frame = (change: (turn: number) => void) =>
    measureFrame(view, (turn) => {
      change(turn);
      view.draw();
    });
  const still = frame(() => {});
  const anew = frame(() => {
    for (const node of nodes) changes.mark(node, Change.Look | Change.Place);
  });
  const moving = frame((turn) => {
    for (let i = 0; i < MOVING; i++) nodes[i * 10]!.x += turn % 2 ? 1 : -1;
  });
  holder.destroy();
  view.draw();

  const plain = new Container();
  const quads = Array.from({ length: COUNT }, (_, i) => {
    const quad = plain.addChild(new Quad(textures.get(picture)));
    quad.position.set(...place(i));
    quad.scale.set(0.15);
    return quad;
  });
  const direct = measureFrame(view, (turn) => {
    for (let i = 0; i < MOVING; i++) quads[i * 10]!.x += turn % 2 ? 1 : -1;
    view.drawOnly(plain);
  });
  plain.destroy({ children: true });
  return {
    ...costRatio('still interface to drawn anew', still, anew),
    ...costRatio('200 of 2000 moving to plain drawing', moving, direct),
  };
}
