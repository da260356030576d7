import { type Board, COPIED_FLAG, handOf, type SeatTiles, type Tile, wonTilesOf } from '../board/Board.ts';
import { changes } from '../board/changes.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import type { messages } from './messages.ts';

type Operation = MessageOf<typeof common, 206>;

/** A player who wins on a drawn tile keeps the hand, and everybody knows the drawn tile from now on. */
function showDrawn(seat: SeatTiles, told: Operation['paiArr'][number]): void {
  const [drawn] = seat.drawn;
  if (drawn && !drawn.value) Object.assign(drawn, { value: told.paiVal, flag: told.paiflg });
}

/** Moves the winning tile to a row of its own. Several players can win on one discard: the others get copies of it. */
function win(board: Board, message: Operation): void {
  const seat = board.seats[message.pSite]!;
  const [told] = message.paiArr;
  if (told!.paiOwner === message.pSite) showDrawn(seat, told!);
  const isMeant = (tile: Tile) => tile.value === told!.paiVal && !!board.latest?.tiles.includes(tile);
  const isTaken = board.seats.some((other) => wonTilesOf(other).some(isMeant));
  changes[206]!(board, message);
  const [tile] = seat.drawn.splice(0);
  delete tile!.facing;
  if (isTaken && told!.paiOwner !== message.pSite) tile!.flag = COPIED_FLAG;
  seat.rows.won = [...wonTilesOf(seat), tile!];
}

export const wonTileChanges = {
  206: win,
  /** For a restored table, these rows are sent after the rest. */
  300: (board: Board, { playerData }: MessageOf<typeof messages, 300>): void => {
    for (const [site, { paiArr }] of playerData.entries()) {
      const seat = board.seats[site]!;
      seat.rows.won = paiArr.map(
        ({ paiValu, isMorehu }): Tile => ({ value: paiValu, flag: isMorehu ? COPIED_FLAG : 0 }),
      );
    }
  },
};

/** The winning hands of others lie face down while they play on. */
export function coverHand(seat: SeatTiles): void {
  if (wonTilesOf(seat).length) for (const tile of handOf(seat)) if (!seat.drawn.includes(tile)) tile.facing ??= 'down';
}
