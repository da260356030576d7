import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import { showScores } from '../client/end.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { restoreSeatStates } from '../client/seatStates.ts';
import { itemsOf, KONG } from '../flow/flow.ts';
import type { HandScores } from '../handResults.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { bloodData } from './bloodData.ts';

type Players = HandScores['players'];
type Payments = NonNullable<HandScores['players2']>;

const dataOf = ({ data }: mjClientBase) => data as bloodData;

/** What payments come to that are told one by one; who is out of coins may be said there alone. */
const totalsOf = (payments: Payments, players?: Players): Players =>
  payments[0]!.map(({ user_id }, seat) => {
    const parts = payments.flatMap((payment) => payment[seat] ?? []);
    const real_score = parts.reduce((sum, part) => sum + part.real_score, 0);
    const is_kick = Number([players?.[seat], ...parts].some((part) => part?.is_kick));
    return { user_id, real_score, ...players?.[seat], is_kick };
  });

const { OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
const KONGS: readonly unknown[] = [OPT_MGANG, OPT_AGANG, OPT_BGANG];

/** Seconds for which the next move waits: who has made a kong draws while the coins for it are still seen. */
export function paymentTime({ score_type, extradata = '' }: HandScores): number {
  const isForKong = itemsOf(extradata).some(({ detail, hu_type }) => !!detail && hu_type === KONG);
  return isForKong || KONGS.includes(score_type) ? 0 : 2;
}

/** 13009: what a payment has brought and cost is listed, and seen. */
export function showPayment(client: mjClientBase, scores: HandScores): Promise<void> {
  const { players, extradata = '' } = scores;
  // Among the payments may be an empty record, in place of a list.
  const players2 = Object.values(scores.players2 ?? {}).filter(Array.isArray) as Payments;
  const list = (paid: readonly { real_score: number }[], text: string) =>
    dataOf(client).analysis_Details(
      paid.map(({ real_score }) => real_score),
      text,
    );
  for (const part of players2) list(part, part.map(({ name }) => name).join());
  if (!players2.length) list(players, extradata);
  eventMananger.sendEvent(EventName.on_game_liushui_updata);
  const told = { ...scores, players2 };
  return showScores(client, players2.length ? { ...told, extradata, players: totalsOf(players2, players) } : told);
}

/** 113008 after a lost line: how things stand at the desk, and everything that was paid before. */
export function restorePayments(client: mjClientBase, reply: HallReply<113008>): Promise<void> {
  dataOf(client).restoreDetails(reply);
  eventMananger.sendEvent(EventName.on_game_liushui_updata);
  return restoreSeatStates(client, reply);
}
