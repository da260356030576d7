/*
 * Puts together the table of this blood battle from shared parts, its own messages and steps, and
 * a data class. That class extends the shared one, so that a seat's marks include its place among
 * the winners, and its result also lists payments.
 */
import { bloodData, winnerPlaceOf } from '../../table/blood/bloodData.ts';
import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import { queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import type { SeatMarks } from '../../table/client/mjDataBase.ts';
import { addPaymentSums } from '../../table/flow/paymentList.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { messages } from './messages.ts';
import { steps } from './steps.ts';

class xuezddData extends bloodData {
  override seatMarks(site: Seat): SeatMarks {
    return { ...super.seatMarks(site), won: winnerPlaceOf(this, site) };
  }

  /**
   * The inherited words come first, then the sums of the seat's payments, where equal ones are
   * combined, as in 刮风x2+300.
   */
  override resultWords(seat: Seat) {
    return addPaymentSums(super.resultWords(seat), this.Score_details[seat]);
  }
}

/** The blood battle (a hand that goes on after a win) in which winners leave while the other players continue. */
export default mahjongTable({
  messages,
  data: xuezddData,
  steps,
  arrivals: queuedScoreHandlers,
  voice: xuezddMjSoundBase,
  details: 'UiGamexzResult',
  replay: 'blood',
  tiles: 108,
});
