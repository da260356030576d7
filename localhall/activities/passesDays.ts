import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ClaimState, claimStateOf, toOneBased } from '../../src/core/wire/ClaimState.ts';
import { BagType, bagStates, type DayBags, type DayPassData } from '../../src/hall/activities/passes/days/dayPass.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { DAY, midnight, today } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems, addItems } from '../handlers/bagItems.ts';
import { type Player, playerData } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { ShopError } from '../tables/shopErrors.ts';

const { ActTypeBounty: act_type } = ActiveType;
const UNLOCK_GOODS = 9811;
const CYCLE_DAYS = 7;
/**
 * On each of its days, the seven-day pass has a free bag of rewards and one for players who bought the pass. These are
 * the rows of `rewardConfig` for the first day; the rows of the other days follow.
 */
const FIRST_BAGS = { free: 9841, paid: 9851 };

export const activities: LocalActivity[] = [
  { act_id: 1063, act_type, act_name: '七日赏金', scenes: ['HALL', 'FREE_COINS'] },
];

interface State {
  /** The day on which the player's current cycle of the seven-day pass started. */
  first: number;
  /** The days whose free or paid bag of rewards the player has claimed, counted from 0. */
  free: number[];
  paid: number[];
  isUnlocked: boolean;
}

/** Returns the player's current cycle of the seven-day pass. Starts a new one if the last has ended. */
function stateOf(player: Player): State {
  const newCycle = (): State => ({ first: today(), free: [], paid: [], isUnlocked: false });
  const state = playerData(player, 'dayPass', newCycle);
  if (today() >= state.first + CYCLE_DAYS) Object.assign(state, newCycle());
  return state;
}

function bagsOf({ first, free, paid }: State): DayBags[] {
  const currentDay = today() - first;
  const bagState = (claimedDays: number[], day: number) =>
    toOneBased(claimStateOf({ isReached: day <= currentDay, isClaimed: claimedDays.includes(day) }));

  return Array.from({ length: CYCLE_DAYS }, (_, day) => ({
    free_shop_id: FIRST_BAGS.free + day,
    senior_shop_id: FIRST_BAGS.paid + day,
    free_shop_draw_status: bagState(free, day),
    senior_shop_draw_status: bagState(paid, day),
  }));
}

function cycleEnd({ first }: State): number {
  return midnight() + (first + CYCLE_DAYS - 1 - today()) * DAY;
}

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): DayPassData => {
      const state = stateOf(player);
      const shop_buy_status = Number(state.isUnlocked);
      return { shop_id: UNLOCK_GOODS, shop_buy_status, cycle_end_time: cycleEnd(state), gift_bag_list: bagsOf(state) };
    },
    claimable: (player) => {
      const state = stateOf(player);
      const bags = bagsOf(state);
      const openFreeBags = bags.filter((bag) => bagStates(bag).free === ClaimState.CLAIMABLE).length;
      const openPaidBags = bags.filter((bag) => bagStates(bag).paid === ClaimState.CLAIMABLE).length;
      return state.isUnlocked ? openFreeBags + openPaidBags : openFreeBags;
    },
    claim: (hall, player, { cycle_day_index = 0, gift_bag_type }) => {
      const state = stateOf(player);
      const day = cycle_day_index - 1;
      const bag = bagsOf(state)[day];
      if (gift_bag_type === BagType.FREE) {
        if (!bag || bagStates(bag).free !== ClaimState.CLAIMABLE) return refuse(ActivityError.NOTHING_TO_CLAIM);
        state.free.push(day);
        const reward = rewardOf(bag.free_shop_id);
        // Doesn't open a popup, because the pass window itself shows this reward.
        addItems(hall, player, reward);
        return { reward };
      }
      if (!bag || !state.isUnlocked || bagStates(bag).paid !== ClaimState.CLAIMABLE)
        return refuse(ActivityError.NOTHING_TO_CLAIM);

      state.paid.push(day);
      addAndShowItems(hall, player, rewardOf(bag.senior_shop_id));

      return {};
    },
    // The goods have no limit of their own, because a cycle can begin on any day of the week.
    purchaseError: (player, { goods_id }) =>
      goods_id === UNLOCK_GOODS && stateOf(player).isUnlocked ? ShopError.SOLD_OUT : undefined,
    sold: (_, player, { goods_id }) => {
      if (goods_id === UNLOCK_GOODS) stateOf(player).isUnlocked = true;
    },
  },
};
