import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { COVERED_FLAG, type SeatTiles, type Tile } from '../board/Board.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { showFlatTile } from './flatTiles.ts';

const TILE_WIDTH = 36;
/** Space between melds, hand tiles and the winning tile. */
export const GROUP_GAP = 10;

/**
 * Shows a player's melds and hand tiles, with the winning tile set apart. Concealed kongs look the same for all
 * players.
 */
export function showTiles(row: Node, seat: SeatTiles, wildValues: number[], { hasWon }: { hasWon: boolean }): void {
  const data = tableData(mjDataBase);
  const addTile = (tile: Tile) => {
    const wildMark = wildValues.includes(tile.value) ? data.wildMark : null;
    showFlatTile(addFlatTile(row), data.faceOf(tile), data.markOf(tile) ?? wildMark);
  };
  const addGap = () => buildNode(flatTile(GROUP_GAP, { opacity: 0 }), 'gap', row);

  for (const { tiles } of seat.melds) {
    for (const [index, tile] of tiles.entries()) {
      // The fourth tile of a concealed kong is open and shows what kong it is. The others show their backs.
      const isFourthTile = index === 3;
      const isCovered = tile.flag === COVERED_FLAG && !isFourthTile;
      if (isCovered) showFlatTile(addFlatTile(row), 0);
      else addTile(tile);
    }
    addGap();
  }

  // `sortTiles` starts on the right.
  for (const tile of data.sortTiles(seat).reverse()) addTile(tile);

  // If the player has won, the drawn tile is the winning one.
  if (hasWon) addGap();
  for (const tile of seat.drawn) addTile(tile);

  const turnedUpWithWin = seat.rows.beside;
  if (turnedUpWithWin) {
    addGap();
    for (const tile of turnedUpWithWin) addTile(tile);
  }
}

const addFlatTile = (row: Node) => buildNode(flatTile(TILE_WIDTH), 'tile', row);
