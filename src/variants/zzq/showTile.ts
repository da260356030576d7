import type { Node } from '../../engine/Node.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { MARKED, type MarketTile, MERGED } from './Market.ts';

/** On a flat tile: marked and merged ones say what they are. */
export const showTile = (node: Node, { value, flag }: MarketTile): void =>
  showFlatTile(node, value, flag === MARKED ? 'bao' : flag === MERGED ? 'he' : null);
