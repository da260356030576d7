import { type RuleRow, roomRow, ruleRow } from '../../../services/rooms/roomRows.ts';

export interface SecondCoinData {
  /** 1: the grant can be claimed, 2: it was. */
  status: number;
  /** Where the offer comes up, and a room of the rule that it is for; it may be left out when there is none. */
  trigger_room_list?: { room_id: number; recommend_room_id: number }[];
  /** Row of `rewardConfig`. */
  gift_id: number;
}

/** The rule that the player shall try; at a table it depends on the room, in the hall on the rule he has chosen. */
export function offeredRule(data: SecondCoinData, room: number, chosenRule: number): RuleRow | null {
  const { status, trigger_room_list = [] } = data;
  const ruleOf = (id: number) => roomRow(id)?.playId;
  const isOpen = room ? status === 1 : status !== 2;
  const own = room ? ruleOf(room) : chosenRule;
  const offer = trigger_room_list.find((entry) => {
    const rule = ruleOf(room ? entry.room_id : entry.recommend_room_id);
    return rule !== undefined && rule === own;
  });
  const rule = offer && ruleRow(ruleOf(offer.recommend_room_id) ?? 0);
  return isOpen && rule?.goto ? rule : null;
}
