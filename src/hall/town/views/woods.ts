import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { image } from '../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { convertToLayerSpace } from '../rules/map.ts';

const TREES = ['scene-tree-green', 'scene-tree-green', 'scene-tree-blossom', 'scene-bush'];
/** Distance between places for trees, in cells, and how likely a tree is at such a place. */
const TREE_DISTANCE = 2.6;
const TREE_PROBABILITY = 0.55;
/** Range of cells for trees, including a margin around the map, and the area that can ever be visible. */
const [FIRST_CELL, LAST_CELL] = [-14, 50];
const VISIBLE_AREA = { left: -900, right: 1500, bottom: -300, top: 2300 };

const isVisible = ({ x, y }: Vec2): boolean =>
  x >= VISIBLE_AREA.left && x <= VISIBLE_AREA.right && y >= VISIBLE_AREA.bottom && y <= VISIBLE_AREA.top;

/** Returns a pseudo-random number from 0 to 1 that is always the same for a cell. */
function randomAt(i: number, j: number): number {
  const value = Math.sin(i * 12.9898 + j * 78.233) * 43758.5453;
  return value - Math.floor(value);
}

/** Draws trees on random cells. `isFree` returns false for cells that belong to a street. */
export function plantWoods(layer: Node, isFree: (i: number, j: number) => boolean): void {
  for (let i = FIRST_CELL; i < LAST_CELL; i += TREE_DISTANCE) {
    for (let j = FIRST_CELL; j < LAST_CELL; j += TREE_DISTANCE) {
      const random = randomAt(i, j);
      const hasTree = random <= TREE_PROBABILITY && isFree(i, j);
      if (!hasTree) continue;

      // Move each tree a little, so that they don't stand in rows.
      const position = convertToLayerSpace(i + 2 * random, j + randomAt(j, i));
      if (isVisible(position)) plantTree(layer, position, random);
    }
  }
}

/** Draws a tree. Its kind and size depend on `random`, a number from 0 to 1. */
function plantTree(layer: Node, { x, y }: Vec2, random: number): void {
  const name = TREES[Math.floor(random * 1000) % TREES.length]!;
  const scale = 0.6 + 0.5 * random;
  buildNode(image(`art://${name}`, { at: [x, y], anchor: [0.5, 0], scale }), 'tree', layer);
}
