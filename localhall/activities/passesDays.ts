import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { BagState, BagType, type DayBags, type DayPassData } from '../../src/hall/activities/passes/days/dayPass.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { DAY, midnight, today } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems, addItems } from '../handlers/bagItems.ts';
import { type Player, playerData } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeBounty: act_type } = ActiveType;
const UNLOCK_GOODS = 9811;
const CYCLE_DAYS = 7;
/** The first row in `rewardConfig` for each kind of bag. */
const FIRST_BAGS = { free: 9841, paid: 9851 };

export const activities: LocalActivity[] = [{ act_id: 1063, act_type, act_name: '七日赏金', scenes: [5] }];

interface State {
  /** The day on which the cycle started. */
  first: number;
  /** The days claimed, counted from 0. */
  free: number[];
  paid: number[];
  isUnlocked: boolean;
}

/** The player's current cycle. Starts a new one if the last has ended. */
function stateOf(player: Player): State {
  const newCycle = (): State => ({ first: today(), free: [], paid: [], isUnlocked: false });
  const state = playerData(player, 'dayPass', newCycle);
  if (today() >= state.first + CYCLE_DAYS) Object.assign(state, newCycle());
  return state;
}

const drawStatus = (claimed: number[], day: number, reached: number) =>
  claimed.includes(day) ? BagState.CLAIMED : day <= reached ? BagState.OPEN : BagState.LATER;

function bagsOf({ first, free, paid }: State): DayBags[] {
  return Array.from({ length: CYCLE_DAYS }, (_, day) => ({
    free_shop_id: FIRST_BAGS.free + day,
    senior_shop_id: FIRST_BAGS.paid + day,
    free_shop_draw_status: drawStatus(free, day, today() - first),
    senior_shop_draw_status: drawStatus(paid, day, today() - first),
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
      const countIfOpen = (status: number) => Number(status === BagState.OPEN);
      const bags = bagsOf(state).map(
        (bag) =>
          countIfOpen(bag.free_shop_draw_status) + Number(state.isUnlocked) * countIfOpen(bag.senior_shop_draw_status),
      );
      return bags.reduce((sum, count) => sum + count, 0);
    },
    claim: (hall, player, { cycle_day_index = 0, gift_bag_type }) => {
      const state = stateOf(player);
      const day = cycle_day_index - 1;
      const bag = bagsOf(state)[day];
      const isFree = gift_bag_type === BagType.FREE;
      const status = isFree ? bag?.free_shop_draw_status : bag?.senior_shop_draw_status;
      if (!bag || status !== BagState.OPEN || !(isFree || state.isUnlocked))
        return refuse(ActivityError.NOTHING_TO_CLAIM);
      (isFree ? state.free : state.paid).push(day);
      const props = rewardOf(isFree ? bag.free_shop_id : bag.senior_shop_id);
      // The window itself shows free rewards next to its offer, so only paid ones need a popup.
      if (!isFree) {
        addAndShowItems(hall, player, props);
        return {};
      }
      addItems(hall, player, props);
      return { reward: props };
    },
    sold: (_, player, { goods_id }) => {
      if (goods_id === UNLOCK_GOODS) stateOf(player).isUnlocked = true;
    },
  },
};
