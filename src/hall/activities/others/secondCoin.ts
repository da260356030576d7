import { type RuleRow, roomRow, ruleRow } from '../../../services/rooms/roomRows.ts';

const MoneyState = { OPEN: 1, CLAIMED: 2 } as const;

export interface SecondCoinData {
  /**
   * The trial money is offered everywhere if this is `MoneyState.OPEN`, nowhere if it is `CLAIMED`, and only in the
   * hall with any other value.
   */
  status: number;
  /**
   * In rooms with the rule set of `room_id`, the player is offered trial money for the rule set of `recommend_room_id`.
   * May be missing if there are no offers.
   */
  trigger_room_list?: { room_id: number; recommend_room_id: number }[];
  /** The row of `rewardConfig` with the trial money. */
  gift_id: number;
}

/**
 * Returns the rule set that the player should try with the trial money, or null. At a table it depends on the room, in
 * the hall on the selected rule set.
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
