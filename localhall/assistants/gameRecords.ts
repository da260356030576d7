import type { AssistantGameRecord, AssistantReport } from '../../src/core/wire/hall/assistants.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import type { Player } from '../Players.ts';
import { assistantIdOf, companionOf, companyOf, deskIdOf, rowOfKind } from './assistants.ts';
import { type Dispatch, playedHands, reportOf } from './dispatches.ts';

/**
 * The maximum number of past hands played by assistants that are stored for each player. Hands of trips that still go
 * on aren't counted.
 */
const MAX_HANDS = 50;
/** Values of `result` in the record of a hand. */
const HandResult = { WON: 1, LOST: 2 };

/** The report on an assistant who has returned from playing hands. */
export function reportFor(kind: number, dispatch: Dispatch): AssistantReport {
  const { stopPunish, crusadeCost } = rowOfKind(kind);
  return { ...reportOf(dispatch, stopPunish), assistant_id: kind, consume_hp: crusadeCost[0]! };
}

/** The hands that the assistant has played since it was last sent out. */
function handsOf(player: Player, kind: number): AssistantGameRecord[] {
  const dispatch = companionOf(player, kind)?.dispatch;
  if (!dispatch) return [];

  const a_id = assistantIdOf(player, kind);
  return playedHands(dispatch).map((hand) => ({
    assistant_id: kind,
    a_id,
    start_time: hand.start_time,
    end_time: hand.end_time,
    result: hand.gold_num > 0 ? HandResult.WON : HandResult.LOST,
    gold_num: hand.gold_num,
    game_id: coinRoomRow(dispatch.room).gameid,
    // Only hands that the player has watched can be replayed.
    desk_id: hand.isSeen ? deskIdOf(a_id, hand) : 0,
  }));
}

/**
 * The hands played by the player's assistant of this kind, or by all their assistants if `kind` is 0. Includes hands
 * from trips that still go on.
 */
export function gameRecordsOf(player: Player, kind: number): AssistantGameRecord[] {
  const { owned, hands: pastHands } = companyOf(player);
  const runningHands = Object.keys(owned).flatMap((ownedKind) => handsOf(player, Number(ownedKind)));
  return [...pastHands, ...runningHands].filter(({ assistant_id }) => !kind || assistant_id === kind);
}

/** Ends an assistant's trip. Keeps the hands that were played, and deletes the rest of its data. */
export function endDispatch(player: Player, kind: number): void {
  const company = companyOf(player);
  company.hands = [...company.hands, ...handsOf(player, kind)].slice(-MAX_HANDS);
  company.owned[kind]!.dispatch = undefined;
}
