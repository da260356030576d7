import { type Board, COPIED_FLAG, handOf, type SeatTiles, type Tile, wonTilesOf } from '../board/Board.ts';
import { changes, defineChanges } from '../board/changes.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { messages } from './messages.ts';

type Operation = MessageOf<typeof common.OPT_HU>;

/** Reveals the drawn tile of a player who has won with it. */
function revealDrawnTile(seat: SeatTiles, sentTile: Operation['paiArr'][number]): void {
  const [drawn] = seat.drawn;
  const isHidden = !!drawn && !drawn.value;
  if (!isHidden) return;
  drawn.value = sentTile.paiVal;
  drawn.flag = sentTile.paiflg;
}

/**
 * Moves the winning tile to the winner's row of won tiles. If several players win on the same discard, all but the
 * first one get a copy of it.
 */
function moveWonTile(board: Board, message: Operation): void {
  const winner = board.seats[message.pSite]!;
  const sentTile = message.paiArr[0]!;
  const isSelfDrawn = sentTile.paiOwner === message.pSite;
  if (isSelfDrawn) revealDrawnTile(winner, sentTile);
  const isCopy = !isSelfDrawn && hasOtherWinner(board, sentTile.paiVal);

  // As in other games, the winning tile first becomes the winner's drawn tile.
  changes[messages.OPT_HU]!(board, message);
  const wonTile = winner.drawn[0]!;
  winner.drawn = [];

  // Here, it then moves on to the row of won tiles.
  delete wonTile.facing;
  if (isCopy) wonTile.flag = COPIED_FLAG;
  winner.rows.won = [...wonTilesOf(winner), wonTile];
}

/** Whether a player has already won on the tile that was just put out. The first winner's row contains that tile. */
function hasOtherWinner({ latest, seats }: Board, value: number): boolean {
  const wonTiles = seats.flatMap(wonTilesOf);
  return wonTiles.some((tile) => tile.value === value && !!latest?.tiles.includes(tile));
}

/** Changes of the board when a player wins and plays on, and when a table with winners is restored. */
export const wonTileChanges = defineChanges(messages, {
  OPT_HU: moveWonTile,
  /** Restores each player's row of won tiles after a reconnect. They are sent after the rest of the table. */
  Reconect_SELF: (board: Board, { playerData }: MessageOf<typeof messages.Reconect_SELF>): void => {
    for (const [site, { paiArr }] of playerData.entries()) {
      board.seats[site]!.rows.won = paiArr.map(
        ({ paiValu, isMorehu }): Tile => ({ value: paiValu, flag: isMorehu ? COPIED_FLAG : 0 }),
      );
    }
  },
});

/** Turns a winner's hand face down while the player continues. The drawn tile stays as it is. */
export function coverHand(seat: SeatTiles): void {
  if (!wonTilesOf(seat).length) return;
  for (const tile of handOf(seat)) {
    if (!seat.drawn.includes(tile)) tile.facing ??= 'down';
  }
}
