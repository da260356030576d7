import { Container, Sprite as Quad } from 'pixi.js';
import { app } from '../engine/app.ts';
import { pictureAt } from '../engine/assets/pictures.ts';
import { Change, changes } from '../engine/changes.ts';
import { Node } from '../engine/Node.ts';
import type { Picture } from '../engine/Picture.ts';
import { textures } from '../engine/view/flat/textures.ts';
import type { Screen } from '../engine/view/Screen.ts';
import { Sprite } from '../engine/widgets/Sprite.ts';
import { type Cost, costRatio, measureFrame } from './timed.ts';

const COUNT = 2000;
const MOVING = 200;

/** Returns the position of a picture. The pictures are arranged in rows of 50. */
const positionOf = (i: number) => [(i % 50) * 24 - 600, Math.floor(i / 50) * 16 - 320] as const;

/**
 * Measures how long an unchanged frame of the interface takes compared with one that is drawn again completely, and how
 * long moving pictures take compared with the same pictures drawn without the interface.
 */
export function flatBench(view: Screen): Record<string, number> {
  const picture = pictureAt('art://item-coin')!;
  const holder = app.scene.canvas.add(new Node('bench'));
  const nodes = Array.from({ length: COUNT }, (_, i) => {
    const node = holder.add(new Node().setPosition(...positionOf(i)));
    node.addComponent(Sprite).showFull(picture);
    return node.setScale(0.15);
  });

  const measure = (change: (turn: number) => void) =>
    measureFrame(view, (turn) => {
      change(turn);
      view.draw();
    });

  const unchanged = measure(() => {});
  const redrawn = measure(() => {
    for (const node of nodes) changes.mark(node, Change.Look | Change.Place);
  });

  const movingNodes = nodes.filter((_, i) => i % (COUNT / MOVING) === 0);
  const moving = measure((turn) => {
    // Move the pictures back and forth.
    const step = turn % 2 ? 1 : -1;
    for (const node of movingNodes) node.x += step;
  });

  holder.destroy();
  view.draw();

  const direct = measurePlainDrawing(view, picture);
  return {
    ...costRatio('still interface to drawn anew', unchanged, redrawn),
    ...costRatio('200 of 2000 moving to plain drawing', moving, direct),
  };
}

/** Measures how long the same moving pictures take when they are drawn without the interface. */
function measurePlainDrawing(view: Screen, picture: Picture): Cost {
  const container = new Container();
  const quads = Array.from({ length: COUNT }, (_, i) => {
    const quad = container.addChild(new Quad(textures.get(picture)));
    quad.position.set(...positionOf(i));
    quad.scale.set(0.15);
    return quad;
  });

  const movingQuads = quads.filter((_, i) => i % (COUNT / MOVING) === 0);
  const cost = measureFrame(view, (turn) => {
    const step = turn % 2 ? 1 : -1;
    for (const quad of movingQuads) quad.x += step;
    view.drawOnly(container);
  });

  container.destroy({ children: true });
  return cost;
}
