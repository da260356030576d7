import { globalData } from '../../core/state/GlobalData.ts';
import { bloodData } from '../blood/bloodData.ts';
import { wonBy } from '../board/Board.ts';
import { perHand } from '../client/mjDataBase.ts';
import { automatic, type Option } from '../client/offer.ts';
import type { Seat } from '../protocol/seats.ts';
import { WIN_KINDS, type WinKinds } from './winKinds.ts';

/** A hand in which winners play on by themselves. */
export class flowData extends perHand(
  {
    /** The number of the win that is being shown. */
    data_318: 0,
  },
  bloodData,
) {
  readonly winKinds: WinKinds = WIN_KINDS;
  /** Who has won is still asked: if he is away, the table must go on playing for him. */
  readonly asksWinners: boolean = false;

  protected hasWon(seat: Seat): boolean {
    const tiles = this.board.seats[seat];
    return !!tiles && wonBy(tiles).length > 0;
  }

  override autoAnswer(options: readonly Option[]): Option | undefined {
    return this.hasWon(globalData.mySite) ? automatic(options) : super.autoAnswer(options);
  }

  override locked(seat: Seat): boolean {
    return super.locked(seat) || this.hasWon(seat);
  }
}
