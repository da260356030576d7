import type { CardBoard } from '../board/CardBoard.ts';
import { ddzMsg } from '../messages/ddzMsg.ts';
import { pokerHandType } from '../rules/patterns.ts';

/** Answers to a call or a grab. In games without calls these ids mean something else and follow a play. */
const CALL_IDS: readonly number[] = [ddzMsg.CALL, ddzMsg.GRAB];
const isPlay = (id: number) => id >= pokerHandType._1_0 && id <= pokerHandType._5_4_z;
const isSameKind = (id: number, other: number) => (CALL_IDS.includes(other) ? CALL_IDS.includes(id) : isPlay(id));

interface Act {
  id: number;
  values: string;
  /** What the board contained before the player's move. */
  part: Pick<CardBoard, 'last' | 'turn'> & { seat: CardBoard['seats'][number] };
}

/** Returns a text that is the same for messages with the same content, whatever order the server lists the cards in. */
const contentKey = (message: any): string =>
  JSON.stringify([message.paiArr?.map((card: any) => card.paiVal).sort(), message.IsJiaoDz, message.IsQiangDz]);

/**
 * The player's latest move, which is shown before the server confirms it. If the server reports a different move, the
 * previous state is restored first.
 */
export class OptimisticPlay {
  private lastMove: Act | null = null;

  remember({ seats, own, last, turn }: CardBoard, id: number, message: object): void {
    this.lastMove = { id, values: contentKey(message), part: { last, turn, seat: structuredClone(seats[own]!) } };
  }

  /** Whether the message reports something that the table already shows. */
  confirmOrRevert(board: CardBoard, id: number, message: any): boolean {
    const { lastMove } = this;
    const isSameStep = !!lastMove && isSameKind(id, lastMove.id);
    // Once others play on, the player's move counts, even if the server doesn't confirm it.
    if (id === ddzMsg.OPT_INIT || id === ddzMsg.OPT_RECONECT || (isSameStep && message.pSite !== board.own))
      this.lastMove = null;
    if (!isSameStep || message.pSite !== board.own) return false;
    this.lastMove = null;
    if (lastMove.id === id && lastMove.values === contentKey(message)) return true;
    const { seat, ...rest } = lastMove.part;
    board.seats[board.own] = seat;
    Object.assign(board, rest);
    return false;
  }
}
