import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { FLAT_TILES, flatTile } from '../../../ui/kit/elements/tiles.ts';
import { pai2d } from './pai2d.ts';

interface Tile {
  paiVal: number;
  paiflg: number;
}

/** A mark of the wild kinds beyond the first two; the one that is none. */
const OTHER_MARKS = 10;
const UNMARKED = 66;

/** Lays tiles of a game side by side; an empty place keeps its room. */
export function showTiles(row: Node, width: number, tiles: readonly (Tile | null)[], gameId = 0): void {
  const marks = pictureAt(`${FLAT_TILES}/bg`)?.atlas ?? null;
  row.active = tiles.length > 0;
  repeat(row, flatTile(width), tiles, (node, tile) => {
    node.opacity = tile ? 255 : 0;
    if (!tile) return;
    const isOther = tile.paiflg > OTHER_MARKS && tile.paiflg !== UNMARKED;
    new pai2d(node).showPaiVal(tile.paiVal, isOther ? 2 : tile.paiflg, marks, gameId);
  });
}
