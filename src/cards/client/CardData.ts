import type { TownPushes } from '../../core/wire/hall/town.ts';
import type { SeatMarks } from '../../table/client/mjDataBase.ts';
import { type CardBoard, emptyCardBoard } from '../board/CardBoard.ts';
import { phrases } from '../chat/phrases.ts';
import { type Factor, factorsOf, type Multiples } from './multiples.ts';

/** What a card table knows, for the windows that all tables share. */
export class CardData {
  board: CardBoard;
  huSites: number[] = [];
  currZhuangSite = -1;
  currThinkTime = -1;
  start_currgod_active = false;
  trusteeshipState = false;
  is_GoldFly = false;
  chatDc = [phrases, []] as const;
  /** The landlord's hat is still on its way. */
  isCrowning = false;
  /** When the last hand ended that was played to its end here. */
  endedAt = 0;
  /** The settlement is on its way. */
  isSettling = false;
  /** Stays for the settlement; some games don't tell it. */
  multiples: Multiples | null = null;
  /** What the hand has brought for the town; it comes before the settlement is shown. */
  townRewardData: TownPushes[34702] | null = null;

  constructor(seats: number) {
    this.board = emptyCardBoard(seats);
  }

  /** How often the stake has counted for the player; 0 where nobody says so. */
  get times(): number {
    const { landlord, own } = this.board;
    return (this.multiples?.sum ?? 0) * (landlord === own ? 2 : 1);
  }

  /** Of what that is made. */
  get factors(): Factor[] {
    const { landlord, own, spring } = this.board;
    return this.multiples ? factorsOf(this.multiples, landlord === own, spring === 2) : [];
  }

  /** No tiles lie here. */
  tilesOf(): undefined {}

  seatMarks(site: number): SeatMarks {
    const { landlord } = this.board;
    return landlord < 0 || this.isCrowning
      ? {}
      : { won: `art://cards/role-${site === landlord ? 'landlord' : 'farmer'}` };
  }
}
