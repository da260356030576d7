import type { CardBoard } from '../board/CardBoard.ts';
import { ddzMsg } from '../messages/ddzMsg.ts';
import { pokerHandType } from '../rules/patterns.ts';

/**
 * Ids of the answers to a call or a grab. Games without calls use the same ids for other messages, which don't confirm
 * or replace the player's move.
 */
const CALL_IDS: readonly number[] = [ddzMsg.CALL, ddzMsg.GRAB];
const isPlay = (id: number) => id >= pokerHandType._1_0 && id <= pokerHandType._5_4_z;
/** Whether a message reports a move of the same kind as the player's: an answer to a call, or a play. */
const isSameKind = (id: number, moveId: number) => (CALL_IDS.includes(moveId) ? CALL_IDS.includes(id) : isPlay(id));

interface Move {
  id: number;
  /** Identifies the content of the move's message; see `contentKey`. */
  content: string;
  /** What the board contained before the move. */
  before: Pick<CardBoard, 'last' | 'turn' | 'index'> & { seat: CardBoard['seats'][number] };
}

/** Returns a text that is the same for messages with the same content, whatever order the server lists the cards in. */
const contentKey = (message: any): string =>
  JSON.stringify([message.paiArr?.map((card: any) => card.paiVal).sort(), message.IsJiaoDz, message.IsQiangDz]);

/**
 * The player's latest move, which is shown before the server confirms it. If the server reports a different move, the
 * previous state is restored first.
 */
export class OptimisticPlay {
  private lastMove: Move | null = null;

  /** Called before a move of the player changes the board. */
  remember({ seats, own, last, turn, index }: CardBoard, id: number, message: object): void {
    const before = { last, turn, index, seat: structuredClone(seats[own]!) };
    this.lastMove = { id, content: contentKey(message), before };
  }

  /**
   * Returns true if a message only confirms the move that the table already shows. If it reports a different move of
   * the player, restores the board as it was before.
   */
  confirmOrRevert(board: CardBoard, id: number, message: any): boolean {
    // A new hand or a restored table replaces everything that the player has done before.
    const isNewState = id === ddzMsg.OPT_INIT || id === ddzMsg.OPT_RECONECT;
    if (isNewState && this.lastMove) {
      // If the play was lost with the connection, its question is still open, unless a newer one has arrived.
      if (board.index < 0) board.index = this.lastMove.before.index;
      this.lastMove = null;
    }

    const { lastMove } = this;
    if (!lastMove || !isSameKind(id, lastMove.id)) return false;

    // From now on the player's move is final: this message confirms or replaces it, or another player has already
    // moved.
    this.lastMove = null;
    if (message.pSite !== board.own) return false;

    const isConfirmed = lastMove.id === id && lastMove.content === contentKey(message);
    if (!isConfirmed) {
      const { seat, last, turn } = lastMove.before;
      board.seats[board.own] = seat;
      board.last = last;
      board.turn = turn;
    }

    return isConfirmed;
  }
}
