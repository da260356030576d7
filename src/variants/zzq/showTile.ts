import type { Node } from '../../engine/Node.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { MARKED, type MarketTile, MERGED } from './Market.ts';

/** Shows a tile as a flat picture, with a mark if it is marked or merged. */
export const showTile = (node: Node, { value, flag }: MarketTile): void =>
  showFlatTile(node, value, flag === MARKED ? 'bao' : flag === MERGED ? 'he' : null);
