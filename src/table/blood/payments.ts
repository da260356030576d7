import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import { showScores } from '../client/end.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { restoreSeatStates } from '../client/seatStates.ts';
import { KONG, parsePaymentItems } from '../flow/flow.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { bloodData } from './bloodData.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_game_liushui_updata: [];
  }
}

type Players = HandScores['players'];
type Payments = NonNullable<HandScores['players2']>;

const dataOf = ({ data }: mjClientBase) => data as bloodData;

/** Adds up payments that are reported separately. A player is out of coins if any of the parts says so. */
const sumPayments = (payments: Payments, players?: Players): Players =>
  payments[0]!.map(({ user_id }, seat) => {
    const parts = payments.flatMap((payment) => payment[seat] ?? []);
    const real_score = parts.reduce((sum, part) => sum + part.real_score, 0);
    const is_kick = Number([players?.[seat], ...parts].some((part) => part?.is_kick));
    return { user_id, real_score, ...players?.[seat], is_kick };
  });

const { OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
const KONG_CODES: readonly unknown[] = [OPT_MGANG, OPT_AGANG, OPT_BGANG];

/**
 * Returns how long the next move waits, in seconds. After a kong it doesn't wait: the player draws while the coins are
 * still shown.
 */
export function paymentHoldSeconds({ score_type, extradata = '' }: HandScores): number {
  const isForKong = parsePaymentItems(extradata).some(({ detail, hu_type }) => !!detail && hu_type === KONG);
  return isForKong || KONG_CODES.includes(score_type) ? 0 : 2;
}

/** Handles `coinsPaid`: adds a payment to the list and shows it. */
export function showPayment(client: mjClientBase, scores: HandScores): Promise<void> {
  const { players, extradata = '' } = scores;
  // The payments may include an empty record instead of a list.
  const players2 = Object.values(scores.players2 ?? {}).filter(Array.isArray) as Payments;
  const addToList = (amounts: readonly { real_score: number }[], text: string) =>
    dataOf(client).analysis_Details(
      amounts.map(({ real_score }) => real_score),
      text,
    );
  for (const part of players2) addToList(part, part.map(({ name }) => name).join());
  if (!players2.length) addToList(players, extradata);
  eventMananger.sendEvent(EventName.on_game_liushui_updata);
  const normalized = { ...scores, players2 };
  return showScores(
    client,
    players2.length ? { ...normalized, extradata, players: sumPayments(players2, players) } : normalized,
  );
}

/** Handles `getDeskState` after a reconnect: restores the state of the desk and all earlier payments. */
export function restorePayments(client: mjClientBase, reply: HallReply<'getDeskState'>): Promise<void> {
  dataOf(client).restoreDetails(reply);
  eventMananger.sendEvent(EventName.on_game_liushui_updata);
  return restoreSeatStates(client, reply);
}
