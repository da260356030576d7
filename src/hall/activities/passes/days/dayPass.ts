import { ClaimState, fromOneBased } from '../../../../core/wire/ClaimState.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import { rewardOf } from '../../../../services/player/items.ts';

/** The kind of bag to claim (`gift_bag_type`). */
export const BagType = { FREE: 1, PAID: 2 } as const;

/** The free and the paid (`senior`) bag of a day: their rows of `rewardConfig`, and their states. */
export interface DayBags {
  free_shop_id: number;
  senior_shop_id: number;
  free_shop_draw_status: number;
  senior_shop_draw_status: number;
}

export interface DayPassData {
  /** The id of the goods that unlock the paid bags. */
  shop_id: number;
  /** 1 once the paid bags have been unlocked. */
  shop_buy_status: number;
  /** When the seven-day pass ends, in seconds. */
  cycle_end_time: number;
  gift_bag_list: DayBags[];
}

export const isUnlocked = ({ shop_buy_status }: DayPassData): boolean => shop_buy_status === 1;

/** Undefined if the server has sent 0. The bag is then shown without a state. */
const bagState = (sentState: number) => (sentState ? fromOneBased(sentState) : undefined);

/** Returns whether the player can claim the free and the paid bag of a day. */
export const bagStates = (bags: DayBags) => ({
  free: bagState(bags.free_shop_draw_status),
  paid: bagState(bags.senior_shop_draw_status),
});

function hasClaimableBag(bags: DayBags, arePaidBagsUnlocked: boolean): boolean {
  const { free, paid } = bagStates(bags);
  return free === ClaimState.CLAIMABLE || (arePaidBagsUnlocked && paid === ClaimState.CLAIMABLE);
}

export const hasOpenBag = (data: DayPassData): boolean =>
  data.gift_bag_list.some((bags) => hasClaimableBag(bags, isUnlocked(data)));

/**
 * Returns the index of the first day with a bag to claim. If there is none, returns that of the next day to come, or
 * else that of the first day.
 */
export function focusedDayIndex(data: DayPassData): number {
  const days = data.gift_bag_list;
  const claimableDay = days.findIndex((bags) => hasClaimableBag(bags, isUnlocked(data)));
  if (claimableDay >= 0) return claimableDay;
  const nextDay = days.findIndex((bags, index) => index > 0 && bagStates(bags).free === ClaimState.NOT_YET);
  return Math.max(0, nextDay);
}

/** Returns the combined contents of the paid bags of all days. */
export function paidProps({ gift_bag_list }: DayPassData): Prop[] {
  const props = gift_bag_list.flatMap(({ senior_shop_id }) => rewardOf(senior_shop_id));
  return props.filter(({ prop_id, prop_num }) => prop_id && prop_num);
}
