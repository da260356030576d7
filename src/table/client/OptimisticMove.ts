import { type Board, type ClaimableTiles, copySeat, type SeatTiles } from '../board/Board.ts';
import type { Seat } from '../protocol/seats.ts';

interface Operation {
  pSite: Seat;
  paiArr: { paiVal: number }[];
}

interface Move {
  board: Board;
  id: number;
  /** The first tile of the move, or undefined if the move has no tile. */
  value: number | undefined;
  site: Seat;
  seat: SeatTiles;
  latest: ClaimableTiles | null;
  /**
   * True once a tile has been drawn or another player has discarded after this move, which shows that the server has
   * accepted it.
   */
  isConfirmed?: boolean;
}

/**
 * Remembers a move that is shown before the server reports it. Keeps a copy of the player's tiles, which is restored if
 * the server reports something else.
 */
export class OptimisticMove {
  private move: Move | null = null;

  remember(board: Board, id: number, { pSite, paiArr }: Operation): void {
    const seat = copySeat(board.seats[pSite]!);
    this.move = { board, id, value: paiArr[0]?.paiVal, site: pSite, seat, latest: board.latest };
  }

  /**
   * Called when a tile is drawn or another player discards after the move. This shows that the server has accepted the
   * move, even if it never reports the move to the player.
   */
  markConfirmed(): void {
    if (this.move) this.move.isConfirmed = true;
  }

  /**
   * Returns whether the operation reported by the server is already shown on the table. If another move is shown
   * instead, takes that move back.
   */
  confirmOrRevert(board: Board, id: number, { paiArr }: Operation): boolean {
    const { move } = this;
    this.move = null;

    // A new hand or a reconnect has replaced the board since the move, so there is nothing to take back.
    if (move?.board !== board) return false;
    if (move.id === id && move.value === paiArr?.[0]?.paiVal) return true;

    restore(board, move);

    return false;
  }

  /** Takes the move back. Called when the server offers the player a move again, because theirs came too late. */
  revert(board: Board): void {
    if (this.move?.board === board) restore(board, this.move);
    this.move = null;
  }
}

function restore(board: Board, { site, seat, latest, isConfirmed }: Move): void {
  if (isConfirmed) return;
  board.seats[site] = seat;
  board.latest = latest;
}
