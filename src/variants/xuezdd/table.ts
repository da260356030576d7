import { bloodData, winnerPlaceOf } from '../../table/blood/bloodData.ts';
import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import { queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import { patternsIn, type SeatMarks } from '../../table/client/mjDataBase.ts';
import { formatSigned } from '../../table/coins/amounts.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { messages } from './messages.ts';
import { steps } from './steps.ts';

/** The reason for the payment that a player gets for their own win. */
const OWN_WIN = '胡';

class xuezddData extends bloodData {
  override seatMarks(site: Seat): SeatMarks {
    return { ...super.seatMarks(site), won: winnerPlaceOf(this, site) };
  }

  /**
   * The settlement also lists what the player has won and paid, with a sum for each reason, such as 被自摸-100. Otherwise,
   * it would seem that a player has lost coins by winning.
   */
  override resultWords(seat: Seat): string {
    const words = super.resultWords(seat) ?? '';
    const patterns = patternsIn(words).split(' ').filter(Boolean);

    const sums = new Map<string, number>();
    const payments = this.Score_details[seat]?.toReversed() ?? [];
    for (const { detail, score } of payments) {
      // The payment for the player's own win has the name of one of its patterns, which are already listed.
      const reason = patterns.includes(detail) ? OWN_WIN : detail;
      sums.set(reason, (sums.get(reason) ?? 0) + score);
    }

    const hasOnlyWon = sums.size === 1 && sums.has(OWN_WIN);
    if (hasOnlyWon) return words;
    const sumTexts = [...sums].map(([reason, sum]) => reason + formatSigned(sum));
    return [words, ...sumTexts].join(' ').trim();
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
