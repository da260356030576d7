import { globalData } from '../../core/state/GlobalData.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { faceOf } from '../net/cards.ts';

interface BattlePlayer {
  /** What the battle rooms call him. */
  id: number;
  /** What the hall calls him, and so the table. */
  uid: number;
  nick: string;
  head: string;
  gold: number;
  isEntrusted: boolean;
  /** He has given up, and gone. */
  hasLeft: boolean;
  /** The cards that he has laid on the hand, as the server counts them; 0 until he has chosen. */
  redouble: number;
  upperlimit: number;
}

/** What the battle rooms' server has told of the hand, beside what lies on the table. */
export class BattleModel {
  /** By seat. */
  players: BattlePlayer[] = [];
  own: Seat = -1;
  banker: Seat = -1;
  dice: number[] = [];
  /** Cards of the own hand: the server wants to hear of the very ones. */
  hand: number[] = [];
  /** Those that were given away in the exchange. */
  given: number[] = [];
  hasWon = false;
  /** What the player may do beside discarding, in the server's words. */
  tips: any[] = [];
  /** The last question at the table, for an answer that the server refuses. */
  offer: { optArr: { flgAuto: number }[] } | null = null;
  /** What the next coins are for. */
  flow: any[] = [];
  /** How the hand has ended, until that is shown. */
  result: object | null = null;

  /** Everybody is there: a hand begins, or is shown anew. */
  join(seats: { dbinfo: any; chair: number }[]): void {
    Object.assign(this, new BattleModel());
    const inOrder = [...seats].sort((a, b) => a.chair - b.chair);
    this.players = inOrder.map(({ dbinfo: { id, openid = '', nickname: nick, headimgurl: head, gold } }) => {
      const uid = Number(openid.replace('?', '')) || id;
      return { id, uid, nick, head, gold, isEntrusted: false, hasLeft: false, redouble: 0, upperlimit: 0 };
    });
    this.own = this.players.findIndex(({ uid }) => uid === globalData.myUid);
  }

  seatOf(id: number): Seat {
    return this.players.findIndex((player) => player.id === id);
  }

  isOwn(id: number): boolean {
    return this.players[this.own]?.id === id;
  }

  /** Cards of the own hand that show these faces. */
  cardsFor(faces: readonly number[]): number[] {
    const left = [...this.hand];
    return faces.flatMap((face) => {
      const at = left.findIndex((card) => faceOf(card) === face);
      return at < 0 ? [] : left.splice(at, 1);
    });
  }

  /** Cards leave the own hand. */
  drop(cards: readonly number[]): void {
    for (const card of cards) {
      const at = this.hand.indexOf(card);
      if (at >= 0) this.hand.splice(at, 1);
    }
  }
}
