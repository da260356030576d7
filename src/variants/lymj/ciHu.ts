import { type Board, handOf, mayDiscard } from '../../table/board/Board.ts';
import { changes, seatOf, takeFromHand, tileOf } from '../../table/board/changes.ts';
import { isRepeated } from '../../table/board/isRepeated.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { messages } from './messages.ts';

/** Operation that makes a kong and wins with it at once: the player gets a wild tile that completes the hand. */
export const KONG_WIN_CODE = messages.KONG_WIN;

/** How long the winning kong and its wild tile take to drop onto the player's hand, in seconds. */
export const FLIGHT_SECONDS = 1.5;

/** Added to the flag of the wild tile that completes a hand after a kong. All other flags are lower. */
const DRAWN_FLAG = 50;
/** Flag of a wild tile in this game. */
export const WILD_FLAG = 25;
export const WINNING_WILD_FLAG = DRAWN_FLAG + WILD_FLAG;

/** Whether this is a wild tile that wins right after a kong. */
export const isKongWinTile = ({ paiflg }: { paiflg: number }): boolean =>
  paiflg >= DRAWN_FLAG && paiflg < 2 * DRAWN_FLAG;

/**
 * Handles a kong that wins at once: makes the kong, and completes the hand with a wild tile. In recorded hands, the
 * kong is a separate move. A chow or pung can win in the same way, but the wild tile then comes from the hand.
 */
export function winWithKong(board: Board, message: MessageOf<typeof messages.KONG_WIN>): void {
  const { pSite, optId: meldCode, paiArr, PaiArr: meldTiles = [] } = message;
  const meldMessage = { ...message, paiArr: meldTiles };
  // After a reconnect, the server may repeat the message, although the restored table already shows the kong.
  const mustAddMeld = meldTiles.length > 0 && !isRepeated(board, meldCode, meldMessage);
  if (mustAddMeld) changes[meldCode]!(board, meldMessage);

  const seat = seatOf(board, pSite);
  const wildTile = paiArr[0]!;
  // After a chow or pung, the hand is one tile too long, because it already contains the winning tile. After a kong,
  // the player gets a new tile.
  const isInHand = mayDiscard(seat);
  const winningTile = isInHand ? takeFromHand(seat, wildTile) : tileOf(wildTile);

  seat.hand = handOf(seat);
  seat.drawn = [{ ...winningTile, facing: 'up' }];
}
