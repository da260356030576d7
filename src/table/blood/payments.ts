import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import { showScores } from '../client/end.ts';
import { mahjongSteps } from '../client/mahjongSteps.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { restoreSeatStates } from '../client/seatStates.ts';
import type { Step } from '../client/steps.ts';
import { KONG, PENALTY_TYPES, parsePaymentItems } from '../flow/flow.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import type { bloodData } from './bloodData.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_game_liushui_updata: [];
  }
}

type Players = HandScores['players'];
type Payments = NonNullable<HandScores['players2']>;

const dataOf = ({ data }: mjClientBase) => data as bloodData;

/**
 * Combines payments that are reported separately into one row for each player. The row contains the server's total or,
 * if there is none, the sum of the payments. `is_kick` is 1 if the total or any of the payments says that the player is
 * out of coins.
 */
function sumPayments(payments: Payments, totals?: Players): Players {
  return payments[0]!.map(({ user_id }, seat) => {
    const playerPayments = payments.flatMap((payment) => payment[seat] ?? []);
    let sum = 0;
    for (const { real_score: score } of playerPayments) sum += score;

    // If there is a total from the server, its `real_score` replaces the sum.
    const row: Players[number] = { user_id, real_score: sum, ...totals?.[seat] };
    const isBroke = [row, ...playerPayments].some(({ is_kick }) => is_kick);
    return { ...row, is_kick: Number(isBroke) };
  });
}

const { OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
const KONG_CODES: readonly unknown[] = [OPT_MGANG, OPT_AGANG, OPT_BGANG];
/** How long the next move waits while a payment is shown, in seconds. */
const PAYMENT_SECONDS = 2;

/**
 * Returns how long the next move waits after a payment, in seconds. It doesn't wait if the payment is for a kong: the
 * player draws a tile while the coins are still shown.
 */
export function paymentHoldSeconds({ score_type: operationCode, extradata = '' }: HandScores): number {
  const hasKongItem = parsePaymentItems(extradata).some(({ detail, hu_type: kind }) => !!detail && kind === KONG);
  const isForKong = hasKongItem || KONG_CODES.includes(operationCode);
  return isForKong ? 0 : PAYMENT_SECONDS;
}

/** Whether this is a penalty. Penalties are paid after the last move of the hand. */
const isPenalty = ({ extradata = '' }: HandScores) =>
  parsePaymentItems(extradata).some(({ hu_type: kind }) => PENALTY_TYPES.includes(kind));

/** Handles `coinsPaid`: adds a payment to the list and shows it. */
export function showPayment(client: mjClientBase, scores: HandScores): Promise<void> {
  if (isPenalty(scores)) client.gameDesk.deskLeftNum.stopTimer();

  // The payments may include an empty record instead of a list.
  const separatePayments = Object.values(scores.players2 ?? {}).filter(Array.isArray) as Payments;
  if (separatePayments.length) return showSeparatePayments(client, scores, separatePayments);

  const { players, extradata: reasons = '' } = scores;
  dataOf(client).analysis_Details(scoresOf(players), reasons, doubledSeats(players));
  eventMananger.sendEvent(EventName.on_game_liushui_updata);
  return showScores(client, { ...scores, players2: [] });
}

/** Lists payments that are reported separately one by one, but shows them together. */
function showSeparatePayments(client: mjClientBase, scores: HandScores, payments: Payments): Promise<void> {
  const { players: totals, extradata = '' } = scores;
  for (const payment of payments) {
    const reasons = payment.map(({ name }) => name).join();
    dataOf(client).analysis_Details(scoresOf(payment), reasons, doubledSeats(totals));
  }
  eventMananger.sendEvent(EventName.on_game_liushui_updata);

  const sums = sumPayments(payments, totals);
  return showScores(client, { ...scores, players2: payments, extradata, players: sums });
}

const scoresOf = (players: readonly { real_score: number }[]) => players.map(({ real_score }) => real_score);
/** Returns for each seat whether its player has doubled the hand. */
const doubledSeats = (players: Players = []) => players.map(({ is_double }) => !!is_double);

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
