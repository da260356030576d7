import { type Board, type ClaimableTiles, copySeat, type SeatTiles } from '../board/Board.ts';
import type { Seat } from '../protocol/seats.ts';

interface Operation {
  pSite: Seat;
  paiArr: { paiVal: number }[];
}

interface Move {
  board: Board;
  id: number;
  /** Undefined if the move puts out no tile. */
  value: number | undefined;
  site: Seat;
  seat: SeatTiles;
  latest: ClaimableTiles | null;
  /** Whether a tile has been drawn since, or discarded by another player, which confirms the move. */
  isConfirmed?: boolean;
}

/**
 * A move that is shown before the server reports it. Keeps a copy of the seat, which is restored if the server reports
 * something else.
 */
export class OptimisticMove {
  private move: Move | null = null;

  remember(board: Board, id: number, { pSite, paiArr }: Operation): void {
    const seat = copySeat(board.seats[pSite]!);
    this.move = { board, id, value: paiArr[0]?.paiVal, site: pSite, seat, latest: board.latest };
  }

  /**
   * Called when a tile has been drawn since, or discarded by another player. The move is then valid, even if the server
   * never reports it to its player.
   */
  markConfirmed(): void {
    if (this.move) this.move.isConfirmed = true;
  }

  /** Returns whether the operation reported by the server is already on the table. If it isn't, restores the board. */
  confirmOrRevert(board: Board, id: number, { paiArr }: Operation): boolean {
    const { move } = this;
    this.move = null;
    // A new hand or a restored table doesn't include the move.
    if (move?.board !== board) return false;
    if (move.id === id && move.value === paiArr?.[0]?.paiVal) return true;
    restore(board, move);
    return false;
  }

  /** Undoes the move: it came too late, and the server has asked again. */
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
