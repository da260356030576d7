import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { sum } from '../../core/tools/sum.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import { showScores } from '../client/end.ts';
import { mahjongSteps } from '../client/mahjongSteps.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { restoreSeatStates } from '../client/seatStates.ts';
import type { Step } from '../client/steps.ts';
import { KONG, PENALTY_TYPES, parsePaymentItems } from '../flow/flow.ts';
import type { PaymentListData } from '../flow/paymentList.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_game_liushui_updata: [];
  }
}

type PlayerScore = HandScores['players'][number];
type SeparatePayment = NonNullable<HandScores['players2']>[number];

const dataOf = ({ data }: mjClientBase) => data as PaymentListData;

/** Returns for each seat whether its player has doubled the hand. */
const doubledSeats = (players: readonly PlayerScore[]) => players.map(({ is_double }) => !!is_double);
const amountsOf = (payment: readonly { real_score: number }[]) => payment.map(({ real_score }) => real_score);

/** Handles `coinsPaid`: adds a payment to the list and shows it. */
export function showPayment(client: mjClientBase, scores: HandScores): Promise<void> {
  if (isPenalty(scores)) client.gameDesk.deskLeftNum.stopTimer();

  // The server may send an empty record in place of a payment.
  const separatePayments = Object.values(scores.players2 ?? {}).filter(Array.isArray) as SeparatePayment[];
  if (separatePayments.length) return showTogether(client, scores, separatePayments);

  const { players, extradata: reasons = '' } = scores;
  dataOf(client).analysis_Details(amountsOf(players), reasons, doubledSeats(players));
  eventMananger.sendEvent(EventName.on_game_liushui_updata);
  return showScores(client, { ...scores, players2: [] });
}

/** Handles the payments for several wins at once: lists each of them, but shows them together. */
function showTogether(client: mjClientBase, scores: HandScores, payments: SeparatePayment[]): Promise<void> {
  const { players: totals = [], extradata = '' } = scores;

  for (const payment of payments) {
    const reasons = payment.map(({ name }) => name).join();
    dataOf(client).analysis_Details(amountsOf(payment), reasons, doubledSeats(totals));
  }
  eventMananger.sendEvent(EventName.on_game_liushui_updata);

  return showScores(client, { ...scores, extradata, players: addUp(payments, totals), players2: payments });
}

/**
 * Returns what each seat has won or lost in these payments together. `totals` are the sums that the server has sent, if
 * any. A player has run out of coins (`is_kick`) if this is noted in their sum or in one of their payments.
 */
function addUp(payments: readonly SeparatePayment[], totals: readonly PlayerScore[]): PlayerScore[] {
  return payments[0]!.map(({ user_id }, seat) => {
    const ownPayments = payments.flatMap((payment) => payment[seat] ?? []);
    const total = totals[seat] ?? { user_id, real_score: sum(ownPayments.map(({ real_score }) => real_score)) };
    const isBroke = [total, ...ownPayments].some(({ is_kick }) => is_kick);
    return { ...total, is_kick: Number(isBroke) };
  });
}

/** Whether this is a penalty. Penalties are paid after the last move of the hand. */
const isPenalty = ({ extradata = '' }: HandScores) =>
  parsePaymentItems(extradata).some(({ hu_type: kind }) => PENALTY_TYPES.includes(kind));

const { OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
const KONG_CODES: readonly number[] = [OPT_MGANG, OPT_AGANG, OPT_BGANG];
/** How long the next move waits while a payment is shown, in seconds. */
const PAYMENT_SECONDS = 2;

/**
 * Returns how long the next move waits after a payment, in seconds. It doesn't wait if the payment is for a kong: the
 * player draws a tile while the coins are still shown.
 */
export function paymentHoldSeconds({ score_type: operationCode = 0, extradata = '' }: HandScores): number {
  const hasKongItem = parsePaymentItems(extradata).some(({ detail, hu_type: kind }) => !!detail && kind === KONG);
  const isForKong = hasKongItem || KONG_CODES.includes(operationCode);
  return isForKong ? 0 : PAYMENT_SECONDS;
}

// ---- after a reconnect

/**
 * Step for `OPT_RECONECT`. The payments stay listed until `getDeskState` replaces them. If the hand is settled before
 * that, the hall no longer reports them.
 */
export const restoreStep: Step<mjClientBase> = {
  ...mahjongSteps[common.OPT_RECONECT],
  play: (client, message) => {
    const { Score_details: knownPayments } = dataOf(client);
    mahjongSteps[common.OPT_RECONECT]!.play!(client, message);
    dataOf(client).Score_details = knownPayments;
  },
};

/** Handles `getDeskState` after a reconnect: restores the state of the desk and all earlier payments. */
export function restorePayments(client: mjClientBase, reply: HallReply<'getDeskState'>): Promise<void> {
  if (successOrNull(reply)) dataOf(client).restoreDetails(reply);
  eventMananger.sendEvent(EventName.on_game_liushui_updata);
  return restoreSeatStates(client, reply);
}
