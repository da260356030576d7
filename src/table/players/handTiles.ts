import type { Node } from '../../engine/Node.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { COVERED_FLAG } from '../board/Board.ts';
import { showFlatTile } from '../screens/flatTiles.ts';
import { ownFaces, wildMarkOf } from '../table.ts';
import { type BestHand, standingTiles } from './bestHand.ts';

const TILE_WIDTH = 34;
/** Flags of wild tiles and of the tiles that were turned up to determine them. */
const WILD_FLAGS = [1, 2];

/**
 * Shows a player's best hand in a row: the melds, then the other tiles, then the winning tile. `faces` are the pictures
 * of the game's own tiles, and `wildMark` is the mark on its wild tiles. Both are needed if its table isn't open. With
 * `isLaidOut`, the tiles keep their order.
 */
export function showBestHand(
  row: Node,
  hand: BestHand | null,
  { faces = ownFaces(), wildMark = wildMarkOf(), isLaidOut = false } = {},
): void {
  row.removeChildren();
  if (!hand) return;

  const addGap = () => buildNode(flatTile(TILE_WIDTH / 4, { opacity: 0 }), 'gap', row);
  const addTile = ({ val: value, flg: flag }: { val: number; flg: number }) => {
    // The value 0 shows the back of a tile.
    const shownValue = flag === COVERED_FLAG ? 0 : value;
    const mark = WILD_FLAGS.includes(flag) ? wildMark : null;
    showFlatTile(buildNode(flatTile(TILE_WIDTH), 'tile', row), shownValue, mark, faces);
  };

  for (const { paiArr: meldTiles } of hand.cpgArr) {
    for (const tile of meldTiles) addTile(tile);
    addGap();
  }

  for (const tile of standingTiles(hand, isLaidOut)) addTile(tile);
  addGap();

  const winningTile = { val: hand.lpaiVal, flg: hand.lpaiflg };
  addTile(winningTile);
}
