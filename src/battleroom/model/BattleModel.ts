import { globalData } from '../../core/state/GlobalData.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { faceOf } from '../net/cards.ts';
import type { BattleContent, BattleDraft } from '../net/schema.ts';

interface BattlePlayer {
  /** The player's id in the battle rooms. */
  id: number;
  /** The player's id in the hall, which the table uses as well. Negative for bots that have no account in the hall. */
  uid: number;
  nick: string;
  head: string;
  gold: number;
  isEntrusted: boolean;
  /** Whether the player had already left when the table was restored after a reconnect. */
  hasLeft: boolean;
  /** The server's codes for the cards that the player has chosen for this hand; 0 until they have chosen. */
  redouble: number;
  upperlimit: number;
}

/** A move that the player can make. */
export interface OfferedMove {
  /** The table's code of the move. */
  code: number;
  /** The tiles with which the move is shown. */
  faces: readonly number[];
  /** The message for the server that makes the move. */
  request: BattleDraft<'C2s_Action'>;
}

const compareChairs = (a: { chair: number }, b: { chair: number }) => a.chair - b.chair;

/** What the client remembers about a hand in the battle rooms, in addition to the tiles shown on the table. */
export class BattleModel {
  /** The players at the table, by seat. */
  players: BattlePlayer[] = [];
  own: Seat = -1;
  banker: Seat = -1;
  dice: number[] = [];
  /**
   * The tiles in the player's own hand, by the server's numbers. Equal tiles can have different numbers, and the server
   * only accepts those that the player holds.
   */
  hand: number[] = [];
  /** The tiles that the player has given away when players exchanged tiles before the hand. */
  given: number[] = [];
  /** The seats that have already chosen which suit to give up. */
  suitChosenBy = new Set<Seat>();
  hasWon = false;
  /**
   * The moves that were offered to the player last, and when their time is over, in milliseconds. They are offered again
   * if the server refuses the player's answer.
   */
  offer: { moves: readonly OfferedMove[]; until: number } | null = null;
  /** The server's reasons for the next payment between players. They arrive before the payment itself. */
  flow: BattleContent<'S2c_PIOShift'>['IOChange'] = [];
  /** The result of the hand, until it has been shown. */
  result: BattleContent<'S2c_Litter_play_result'> | null = null;

  /**
   * Resets the data for a new hand or one that is shown again, and stores its players. After a hand, `seats` is empty.
   */
  join(seats: readonly Pick<BattleContent<'S2c_All_join'>['pinfos'][number], 'dbinfo' | 'chair'>[]): void {
    const emptyModel = new BattleModel();
    Object.assign(this, emptyModel);

    this.players = seats.toSorted(compareChairs).map(({ dbinfo }) => {
      const { id, openid, nickname: nick, headimgurl: head, gold } = dbinfo!;
      // In test environments, the hall's id has a question mark in front. Bots may have no account in the hall, where
      // their id from the battle rooms could belong to another player.
      const uid = Number(openid.replace('?', '')) || -id;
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

  /** Returns the tiles in the player's own hand that show these faces, a different tile for each of them. */
  cardsFor(faces: readonly number[]): number[] {
    const remaining = [...this.hand];
    return faces.flatMap((face) => {
      const index = remaining.findIndex((card) => faceOf(card) === face);
      return index < 0 ? [] : remaining.splice(index, 1);
    });
  }

  /** Removes tiles from the player's own hand. */
  drop(cards: readonly number[]): void {
    for (const card of cards) {
      const index = this.hand.indexOf(card);
      if (index >= 0) this.hand.splice(index, 1);
    }
  }
}
