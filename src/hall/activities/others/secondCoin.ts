import { type RuleRow, roomRow, ruleRow } from '../../../services/rooms/roomRows.ts';

export interface SecondCoinData {
  /** 1: the trial money can be claimed, 2: it has been claimed. */
  status: number;
  /**
   * The rooms in which the offer appears, each with a room of the rule set that it promotes. May be missing if there
   * are none.
   */
  trigger_room_list?: { room_id: number; recommend_room_id: number }[];
  /** The id of a row in `rewardConfig`. */
  gift_id: number;
}

/**
 * Returns the rule set that the player should try, or null. At a table it depends on the room, in the hall on the
 * selected rule set.
 */
export function offeredRule(data: SecondCoinData, roomId: number, chosenRule: number): RuleRow | null {
  const { status, trigger_room_list = [] } = data;
  const ruleOf = (id: number) => roomRow(id)?.playId;
  const isOpen = roomId ? status === 1 : status !== 2;
  const currentRule = roomId ? ruleOf(roomId) : chosenRule;
  const offer = trigger_room_list.find((entry) => {
    const rule = ruleOf(roomId ? entry.room_id : entry.recommend_room_id);
    return rule !== undefined && rule === currentRule;
  });
  const rule = offer && ruleRow(ruleOf(offer.recommend_room_id) ?? 0);
  return isOpen && rule?.goto ? rule : null;
}
