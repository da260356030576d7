import { type Board, handOf, mayDiscard } from '../../table/board/Board.ts';
import { changes, seatOf, takeFromHand, tileOf } from '../../table/board/changes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { messages } from './messages.ts';

/** Operation that makes a kong and wins with a wild tile at once. */
export const KONG_WIN_CODE = messages.KONG_WIN;

/** How long the kong and the wild tile take to drop onto the player's hand, in seconds. */
export const FLIGHT_SECONDS = 1.5;

/** Added to the flag of a tile that is drawn for such a kong. All other flags are lower. */
const DRAWN_FLAG = 50;
/** Flag of a wild tile at this table. */
export const WILD_FLAG = 25;
export const WINNING_WILD_FLAG = DRAWN_FLAG + WILD_FLAG;

/** Whether a tile was drawn for a kong that wins. */
export const isKongWinTile = ({ paiflg }: { paiflg: number }): boolean =>
  paiflg >= DRAWN_FLAG && paiflg < 2 * DRAWN_FLAG;

/**
 * Makes the kong and wins with the wild tile. In recorded hands, the kong is a separate move. With a chow or pung
 * instead of a kong, the winning tile comes from the hand.
 */
export function winWithKong(board: Board, message: MessageOf<typeof messages.KONG_WIN>): void {
  const { pSite, optId: meldCode, paiArr, PaiArr: meldTiles = [] } = message;
  if (meldTiles.length) changes[meldCode]!(board, { ...message, paiArr: meldTiles });
  const seat = seatOf(board, pSite);
  const sentTile = paiArr[0]!;
  // After a chow or pung, the player has a tile too many.
  const winningTile = mayDiscard(seat) ? takeFromHand(seat, sentTile) : tileOf(sentTile);
  seat.hand = handOf(seat);
  seat.drawn = [{ ...winningTile, facing: 'up' }];
}
