import type { CardBoard } from '../board/CardBoard.ts';
import { pokerHandType } from '../rules/patterns.ts';

/** Answers to a call or a grab. Where nobody calls, these ids tell something else after a play. */
const WORDS = [312, 314];
const isPlay = (id: number) => id >= pokerHandType._1_0 && id <= pokerHandType._5_4_z;
const isSameKind = (id: number, other: number) => (WORDS.includes(other) ? WORDS.includes(id) : isPlay(id));

interface Act {
  id: number;
  values: string;
  /** As it was before. */
  part: Pick<CardBoard, 'last' | 'turn'> & { seat: CardBoard['seats'][number] };
}

/** In whatever order a server tells the cards. */
const valuesIn = (message: any): string =>
  JSON.stringify([message.paiArr?.map((card: any) => card.paiVal).sort(), message.IsJiaoDz, message.IsQiangDz]);

/** What the player has done before the server tells of it. If it says something else, that starts from before. */
export class EarlyAct {
  private act: Act | null = null;

  remember({ seats, own, last, turn }: CardBoard, id: number, message: object): void {
    this.act = { id, values: valuesIn(message), part: { last, turn, seat: structuredClone(seats[own]!) } };
  }

  /** Whether the message tells what lies on the table already. */
  isTold(board: CardBoard, id: number, message: any): boolean {
    const { act } = this;
    const isAct = !!act && isSameKind(id, act.id);
    // When others play on it counts, also where the server doesn't tell its player of it.
    if (id === 101 || id === 503 || (isAct && message.pSite !== board.own)) this.act = null;
    if (!isAct || message.pSite !== board.own) return false;
    this.act = null;
    if (act.id === id && act.values === valuesIn(message)) return true;
    const { seat, ...rest } = act.part;
    board.seats[board.own] = seat;
    Object.assign(board, rest);
    return false;
  }
}
