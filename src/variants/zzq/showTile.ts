import type { Node } from '../../engine/Node.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { MARKED, type MarketTile, MERGED } from './Market.ts';

/** Shows a tile as a flat picture, with a mark if it is marked or merged. */
export function showTile(node: Node, { value, flag }: MarketTile): void {
  if (flag === MARKED) showFlatTile(node, value, 'bao');
  else if (flag === MERGED) showFlatTile(node, value, 'he');
  else showFlatTile(node, value, null);
}
