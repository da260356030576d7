import type { SeatMarks } from '../../table/client/mjDataBase.ts';
import { type CardBoard, emptyCardBoard } from '../board/CardBoard.ts';
import { phrases } from '../chat/phrases.ts';

/** Parts of the hand's multiple, as the server tells them at its end. */
export interface Multiples {
  init: number;
  jiao: number;
  qiangjiao: number;
  qiang: number;
  zha: number;
  paidui: number;
  chuntian: number;
  task: number;
  mingpai: number;
  sum: number;
}

/** What a card table knows, for the windows that all tables share. */
export class CardData {
  table: CardBoard;
  /** No tiles lie here; windows that all tables share ask for them. */
  board = { seats: [], wild: [] };
  huSites: number[] = [];
  currZhuangSite = -1;
  currThinkTime = -1;
  start_currgod_active = false;
  trusteeshipState = false;
  is_GoldFly = false;
  chatDc = [phrases, []] as const;
  /** Stays for the settlement; some games don't tell it. */
  multiples: Multiples | null = null;

  constructor(seats: number) {
    this.table = emptyCardBoard(seats);
  }

  /** How often the stake has counted for the player; 0 where nobody says so. */
  get times(): number {
    const { landlord, own } = this.table;
    return (this.multiples?.sum ?? 0) * (landlord === own ? 2 : 1);
  }

  seatMarks(site: number): SeatMarks {
    const { landlord } = this.table;
    return landlord < 0 ? {} : { won: `art://cards/role-${site === landlord ? 'landlord' : 'farmer'}` };
  }
}
