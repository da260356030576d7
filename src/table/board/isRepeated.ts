import { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { type Board, handOf, type Tile, tilesWith } from './Board.ts';
import { tilesOfMove } from './changes.ts';

/** Whether a message only repeats a move that the restored table already shows. */
export function isRepeated(
  { seats }: Board,
  id: number,
  message: Partial<MessageOf<typeof common.OPT_CHU_PAI>>,
): boolean {
  const { pSite = -1, paiArr = [], flgReconn: mayBeRepeated } = message;
  const seat = seats[pSite];
  if (!mayBeRepeated || !seat || !paiArr.length) return false;

  const movedValues = tilesOfMove(id, paiArr).map(({ paiVal }) => paiVal);
  const containsMove = (tiles: Tile[]) => tilesWith(tiles, movedValues).length === movedValues.length;

  // The tiles may have been discarded, used for a meld, or laid aside, for example as flowers.
  const lastDiscards = seat.discards.slice(-movedValues.length);
  const melds = seat.melds.map(({ tiles }) => tiles);
  const otherRows = Object.values(seat.rows);
  if ([lastDiscards, ...melds, ...otherRows].some(containsMove)) return true;

  // The tiles of a concealed kong are still in the hand if it has been announced but isn't on the table yet.
  if (id === common.OPT_AGANG) return false;

  // After a win, the winning tile is still next to the hand, but face up.
  const openHandTiles = handOf(seat).filter(({ facing }) => facing === 'up');
  return containsMove(openHandTiles);
}
