import { type RuleRow, roomRow, ruleRow } from '../../../services/rooms/roomRows.ts';

const MoneyState = { OPEN: 1, CLAIMED: 2 } as const;

export interface SecondCoinData {
  /** A value of `MoneyState`. With any other value, the trial money is offered only in the hall. */
  status: number;
  /**
   * The rooms in which the offer appears, each with a room of the rule set that it promotes. May be missing if there
   * are none.
   */
  trigger_room_list?: { room_id: number; recommend_room_id: number }[];
  /** The row of `rewardConfig` with the trial money. */
  gift_id: number;
}

/**
 * Returns the rule set that the player should try, or null. At a table it depends on the room, in the hall on the
 * selected rule set.
 */
export function offeredRule(data: SecondCoinData, roomId: number, selectedRule: number): RuleRow | null {
  const { status, trigger_room_list: offers = [] } = data;
  const isAtTable = roomId !== 0;
  const isOpen = isAtTable ? status === MoneyState.OPEN : status !== MoneyState.CLAIMED;
  const ruleOf = (room: number) => roomRow(room)?.playId;
  const currentRule = isAtTable ? ruleOf(roomId) : selectedRule;
  if (!isOpen || currentRule === undefined) return null;
  const offer = offers.find(
    ({ room_id: shownIn, recommend_room_id: promoted }) => ruleOf(isAtTable ? shownIn : promoted) === currentRule,
  );
  const promotedRule = offer && ruleRow(ruleOf(offer.recommend_room_id) ?? 0);
  return promotedRule?.goto ? promotedRule : null;
}
