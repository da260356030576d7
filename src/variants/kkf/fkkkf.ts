import { tableClient } from '../../core/state/openTable.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { restoreWinners, winAndLeave } from '../../table/blood/bloodSteps.ts';
import { paymentHoldSeconds, restorePayments, restoreStep, showPayment } from '../../table/blood/payments.ts';
import { mahjongArrivalHandlers, mahjongSteps } from '../../table/client/mahjongSteps.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { SeatMarks } from '../../table/client/mjDataBase.ts';
import { currentOptions } from '../../table/client/roomOf.ts';
import { withoutWinners } from '../../table/client/seatStates.ts';
import { defineSteps, extendStep, type Steps } from '../../table/client/steps.ts';
import { handleWin } from '../../table/client/turns.ts';
import { addPaymentSums, withPaymentList } from '../../table/flow/paymentList.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { defineHandlers } from '../../table/protocol/TableMessages.ts';
import { kkfData } from './kkfData.ts';
import { fkkkf as messages } from './messages.ts';
import { warningText } from './notices.ts';
import { kaikoufan, stepsFor } from './table.ts';
import { fkkkfMjSoundBase } from './voices.ts';

const playsOn = () => currentOptions(4120).playsOn === 1;

const PLACE_SIGNS = ['first', 'second', 'third'];
/**
 * Players with at least this number of fans (番) are always marked as dangerous, because their win would be expensive.
 */
const DANGEROUS_FANS = 12;
/** Reason shown for payments to a player with seven skin tiles (bonus tiles) or ten kongs. The server sends none. */
const EXTRA_PAYMENT = '七皮十杠';

class fkkkfData extends withPaymentList(kkfData) {
  override readonly key = 'fkkkf';
  protected override readonly minDangerousFans = 7;

  override get playsOn(): boolean {
    return playsOn();
  }

  protected override isGreatDanger(seat: Seat): boolean {
    return this.fansOf(seat) >= DANGEROUS_FANS;
  }

  /** Players who have won and left are marked as first, second or third. */
  override seatMarks(seat: Seat): SeatMarks {
    const place = this.playsOn ? this.huSites.indexOf(seat) : -1;
    return place < 0 ? super.seatMarks(seat) : { won: PLACE_SIGNS[place] };
  }

  /** If the players play on after a win, the settlement also lists what each player has paid for the other wins. */
  override resultWords(seat: Seat) {
    const words = super.resultWords(seat);
    if (!this.playsOn) return words;

    const payments = this.Score_details[seat]?.map((line) => ({ ...line, detail: line.detail || EXTRA_PAYMENT }));
    return addPaymentSums(words, payments);
  }

  /** Asks the player to confirm a discard that could cost them a lot. */
  protected override async warn(code: number, chooseMove: () => ReturnType<typeof this.choose>) {
    const { offer } = tableClient(mjClientBase);
    const isConfirmed = await offer.confirm(warningText(code));
    return isConfirmed ? chooseMove() : null;
  }
}

/** Updates the checkbox for laying tiles aside, which is hidden after the player's win. */
const updateAsideToggle = () => hub.uiManager.get_loaded_ui('uigameSelectBupai_fkkkf')?.reload();

/** Restores the places of players who won before the connection was lost. */
function restorePlaces(client: mjClientBase, { playerMic: places }: MessageOf<typeof messages.Reconect_SELF>): void {
  // If the hand ends with the first win, nobody leaves early.
  if (!client.data.playsOn) return;

  const winners = [...places.keys()].filter((site) => places[site]! > 0);
  winners.sort((a, b) => places[a]! - places[b]!);
  restoreWinners(client, winners);
  updateAsideToggle();
}

const commonSteps = stepsFor('fkkkf');
const steps: Steps<mjClientBase> = defineSteps(messages, {
  ...commonSteps,
  OPT_HU: {
    ...mahjongSteps[messages.OPT_HU],
    play: (client, message) => {
      const animation = client.data.playsOn ? winAndLeave(client, message) : handleWin(client, message);
      updateAsideToggle();
      return animation;
    },
  },
  Reconect_SELF: extendStep(commonSteps[messages.Reconect_SELF], restorePlaces),
  OPT_RECONECT: restoreStep,
  coinsPaid: { play: showPayment, holdSeconds: paymentHoldSeconds },
  getDeskState: {
    play: (client: mjClientBase, reply: HallReply<'getDeskState'>) =>
      restorePayments(client, withoutWinners(client, reply)),
    holdSeconds: 0,
  },
});

const table = kaikoufan('fkkkf', {
  messages,
  data: fkkkfData,
  steps,
  voice: fkkkfMjSoundBase,
  // If the first win ends the hand, the scores are only shown after the hands have been revealed.
  arrivals: defineHandlers(messages, {
    coinsPaid: (client, scores) => !client.data.playsOn && mahjongArrivalHandlers[Hall.coinsPaid.id]!(client, scores),
  }),
});

/** In rooms where three players can win, there are no details at the end, because each win has already been shown. */
export default {
  ...table,
  get details() {
    return playsOn() ? undefined : table.details;
  },
};
