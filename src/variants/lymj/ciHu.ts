import { type Board, handOf, mayDiscard } from '../../table/board/Board.ts';
import { changes, seatOf, take, tileOf } from '../../table/board/changes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';

/** The move that makes a kong and wins with a wild tile at once. */
export const CI = 251;

/** Seconds in which the player sees both fall onto his hand. */
export const FLIGHT = 1.5;

/** Added to the flag of a tile that comes for it. */
const COMES = 50;
/** The flag of a wild tile here. */
export const WILD = 25;
export const isCi = ({ paiflg }: { paiflg: number }): boolean => paiflg >= COMES && paiflg < 2 * COMES;

export const WON_WITH = COMES + WILD;

/** A recorded hand has the kong as a move of its own. With a chow or pung in its place the tile that wins was in the hand. */
export function winWithKong(board: Board, message: MessageOf<typeof messages, 251>): void {
  const { pSite, optId, paiArr, PaiArr = [] } = message;
  if (PaiArr.length) changes[optId as 203]!(board, { ...message, paiArr: PaiArr });
  const seat = seatOf(board, pSite);
  const told = paiArr[0]!;
  const tile = mayDiscard(seat) ? take(seat, told) : tileOf(told);
  seat.hand = handOf(seat);
  seat.drawn = [{ ...tile, lies: 'up' }];
}
