import type { TableData } from '../../core/state/tableRecords.ts';
import type { HallContent } from '../../core/wire/hallMessages.ts';
import type { SeatMarks } from '../../table/client/mjDataBase.ts';
import { type CardBoard, emptyCardBoard } from '../board/CardBoard.ts';
import { dialectPhrases, phrases } from '../chat/phrases.ts';
import { type Factor, factorsOf, type Multiples } from './multiples.ts';

/** Value of `CardBoard.spring` if the farmers have made the shut-out. */
const FARMERS_SPRING = 2;

/** State of a card table, including what the windows shared by all tables need. */
export class CardData {
  board: CardBoard;
  huSites: number[] = [];
  currZhuangSite = -1;
  currThinkTime = -1;
  start_currgod_active = false;
  trusteeshipState = false;
  is_GoldFly = false;
  chatDc: TableData['chatDc'] = [phrases, dialectPhrases];
  readonly stakeLabel: string = '底金: ';
  /** True while the landlord's hat is still flying to its player. */
  isCrowning = false;
  /** End time of the last hand that was played to its end in this client. */
  endedAt = 0;
  /** True if the settlement is about to be shown. */
  isSettling = false;
  /** The factors of the hand, kept for the settlement. Some games don't send them. */
  multiples: Multiples | null = null;
  /** What the hand has earned for the player's town. It arrives before the settlement is shown. */
  townRewardData: HallContent<'townItemWon'> | null = null;

  constructor(seats: number) {
    this.board = emptyCardBoard(seats);
  }

  /** By how much the stake was multiplied for the player; 0 if the server doesn't send it. */
  get times(): number {
    const { landlord, own } = this.board;
    const multiple = this.multiples?.sum ?? 0;
    return landlord === own ? 2 * multiple : multiple;
  }

  /** The factors that `times` consists of. */
  get factors(): Factor[] {
    const { landlord, own, spring } = this.board;
    if (!this.multiples) return [];
    return factorsOf(this.multiples, { isLandlord: landlord === own, isFarmersSpring: spring === FARMERS_SPRING });
  }

  /** There are no tiles at a card table. */
  tilesOf(): undefined {}

  seatMarks(site: number): SeatMarks {
    const { landlord } = this.board;
    const areRolesShown = landlord >= 0 && !this.isCrowning;
    if (!areRolesShown) return {};

    const role = site === landlord ? 'landlord' : 'farmer';
    return { won: `art://cards/role-${role}` };
  }
}
