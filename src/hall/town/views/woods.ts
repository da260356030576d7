import type { Node } from '../../../engine/Node.ts';
import { image } from '../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { convertToLayerSpace } from '../rules/map.ts';

const TREES = ['scene-tree-green', 'scene-tree-green', 'scene-tree-blossom', 'scene-bush'];
const STEP = 2.6;
/** Range of cells for trees, including a margin around the map. `SEEN` is the area that can ever be visible. */
const [FIRST, LAST] = [-14, 50];
const SEEN = { left: -900, right: 1500, bottom: -300, top: 2300 };

/** Returns a pseudo-random number from 0 to 1 that is always the same for a cell. */
function chance(i: number, j: number): number {
  const value = Math.sin(i * 12.9898 + j * 78.233) * 43758.5453;
  return value - Math.floor(value);
}

/** Plants trees on the cells for which `isFree` returns true, because there will never be a street. */
export function plantWoods(layer: Node, isFree: (i: number, j: number) => boolean): void {
  for (let i = FIRST; i < LAST; i += STEP) {
    for (let j = FIRST; j < LAST; j += STEP) {
      const luck = chance(i, j);
      if (luck > 0.55 || !isFree(i, j)) continue;
      const { x, y } = convertToLayerSpace(i + 2 * luck, j + chance(j, i));
      if (x < SEEN.left || x > SEEN.right || y < SEEN.bottom || y > SEEN.top) continue;
      const name = TREES[Math.floor(luck * 1000) % TREES.length]!;
      buildNode(image(`art://${name}`, { at: [x, y], anchor: [0.5, 0], scale: 0.6 + 0.5 * luck }), 'tree', layer);
    }
  }
}
