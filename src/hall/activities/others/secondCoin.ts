import { ClaimState } from '../../../core/wire/ClaimState.ts';
import { type RuleRow, roomRow, ruleRow } from '../../../services/rooms/roomRows.ts';

export interface SecondCoinData {
  /**
   * The trial money is offered everywhere if this is `ClaimState.CLAIMABLE`, nowhere if it is `CLAIMED`, and only in the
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

const ruleOf = (room: number) => roomRow(room)?.playId;

/**
 * Returns the rule set that the player should try with the trial money, or null. `roomId` is the room of the player's
 * table, or 0 in the hall, where `selectedRule` counts instead.
 */
export function offeredRule(data: SecondCoinData, roomId: number, selectedRule: number): RuleRow | null {
  const isAtTable = roomId !== 0;
  const offer = isAtTable ? offerAtTable(data, roomId) : offerInHall(data, selectedRule);
  if (!offer) return null;

  const promotedRule = ruleRow(ruleOf(offer.recommend_room_id) ?? 0);
  // A rule set without a link can't be opened from here.
  return promotedRule?.goto ? promotedRule : null;
}

/** At a table, the player is offered another rule set, which depends on the one being played. */
function offerAtTable({ status, trigger_room_list: offers = [] }: SecondCoinData, roomId: number) {
  const playedRule = ruleOf(roomId);
  if (status !== ClaimState.CLAIMABLE || playedRule === undefined) return undefined;
  return offers.find(({ room_id }) => ruleOf(room_id) === playedRule);
}

/** In the hall, a rule set is offered to players who have selected it. */
function offerInHall({ status, trigger_room_list: offers = [] }: SecondCoinData, selectedRule: number) {
  if (status === ClaimState.CLAIMED) return undefined;
  return offers.find(({ recommend_room_id }) => ruleOf(recommend_room_id) === selectedRule);
}
