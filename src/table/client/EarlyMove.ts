import { type Board, copySeat, type Latest, type SeatTiles } from '../board/Board.ts';
import type { Seat } from '../protocol/seats.ts';

interface Operation {
  pSite: Seat;
  paiArr: { paiVal: number }[];
}

interface Move {
  board: Board;
  id: number;
  /** Undefined where no tile is put out. */
  value: number | undefined;
  site: Seat;
  seat: SeatTiles;
  latest: Latest | null;
  /** Others have played on since. */
  stands?: boolean;
}

/**
 * A move that is shown before the server tells of it. It keeps the seat as it was: if the server says something else,
 * that starts from there.
 */
export class EarlyMove {
  private move: Move | null = null;

  remember(board: Board, id: number, { pSite, paiArr }: Operation): void {
    const seat = copySeat(board.seats[pSite]!);
    this.move = { board, id, value: paiArr[0]?.paiVal, site: pSite, seat, latest: board.latest };
  }

  /** Somebody has drawn or discarded since: it counts, also where the server doesn't tell its player of it. */
  playOn(): void {
    if (this.move) this.move.stands = true;
  }

  /** Whether what the server tells of the seat lies on the table already. If not, the board is again as before. */
  isTold(board: Board, id: number, { paiArr }: Operation): boolean {
    const { move } = this;
    this.move = null;
    // A new hand or a restored table knows nothing of it.
    if (move?.board !== board) return false;
    if (move.id === id && move.value === paiArr?.[0]?.paiVal) return true;
    restore(board, move);
    return false;
  }

  /** The server asks once more: the move came too late. */
  takeBack(board: Board): void {
    if (this.move?.board === board) restore(board, this.move);
    this.move = null;
  }
}

function restore(board: Board, { site, seat, latest, stands }: Move): void {
  if (stands) return;
  board.seats[site] = seat;
  board.latest = latest;
}
