import { D } from '../../../../core/config/D.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import { rewardOf } from '../../../../services/player/items.ts';
import type { GradedTask } from '../../taskPages/gradedTasks.ts';
import { createTrackRewards, type Level } from '../track/levels.ts';

/** A level of the season. Rewards are rows of `rewardConfig`. */
export interface SeasonLevel {
  levelid: number;
  /** The cost of reaching this level from the previous one, in experience or in diamonds. */
  exp: number;
  cost: number;
  reward_free?: number;
  reward_card?: number;
  is_highlight?: number;
}

export interface SeasonConfig {
  /** The goods that unlock the paid track, and those that unlock it together with all levels. */
  shopid: number;
  due_shop: number;
  levellist: SeasonLevel[];
  /** When the season of the pass ends, in seconds. */
  time_end: number;
  /** The offer to buy all levels of the season at once is only made to players who haven't reached this level. */
  limit_lv: number;
  /** Rows of `rewardConfig`: what the paid track gives at once, and the season's final prize. */
  buyrewardid: number;
  finalrewardid: number;
}

/** The player's progress in the season. */
export interface SeasonUser {
  user_lv: number;
  user_exp: number;
  isbuy: number;
  /** Ids of the levels whose rewards have been claimed, on the free and on the paid track. */
  status_free: number[];
  status_card: number[];
  /** 1 if the player has reached the top level of the season. */
  schedule_state: number;
  /** 1 if the offer of all levels at once is no longer available. */
  end_status: number;
}

export interface SeasonTasks {
  task_list_1?: GradedTask[];
  task_list_2?: GradedTask[];
}

export const NO_PROGRESS: Readonly<SeasonUser> = {
  user_lv: 0,
  user_exp: 0,
  isbuy: 0,
  status_free: [],
  status_card: [],
  schedule_state: 0,
  end_status: 0,
};

/** The order in which items are shown, by `itemType`, with skins first. */
const ITEM_TYPE_ORDER = [7, 19, 20, 21, 1, 99];

function typeOrderOf(itemId: number): number {
  const index = ITEM_TYPE_ORDER.indexOf(D.itemList[itemId]?.itemType ?? -1);
  return index < 0 ? ITEM_TYPE_ORDER.length : index;
}

export const sortItems = (props: readonly Prop[]): Prop[] =>
  props.toSorted((a, b) => typeOrderOf(a.prop_id) - typeOrderOf(b.prop_id) || a.prop_id - b.prop_id);

export const sortedRewardOf = (id?: number): Prop[] => sortItems(rewardOf(id));

/** Returns each level with its rewards and their state for the player. */
export function seasonLevels(rows: readonly SeasonLevel[], user: SeasonUser): Level[] {
  const statusOf = (levelId: number, claimedIds: readonly number[], isTrackUnlocked: boolean): ClaimState => {
    if (claimedIds.includes(levelId)) return ClaimState.CLAIMED;
    const isReached = levelId <= user.user_lv;
    return isReached && isTrackUnlocked ? ClaimState.CLAIMABLE : ClaimState.NOT_YET;
  };

  // The free track is always unlocked, the paid one only after its purchase.
  const isPaidUnlocked = user.isbuy === 1;
  return rows.map(({ levelid: id, reward_free, reward_card, is_highlight }) => ({
    id,
    level: id,
    free: createTrackRewards(sortedRewardOf(reward_free), statusOf(id, user.status_free, true)),
    paid: createTrackRewards(sortedRewardOf(reward_card), statusOf(id, user.status_card, isPaidUnlocked)),
    isBig: is_highlight === 1,
  }));
}

/** The value of `currSubIndex` in `QslManager` while the daily tasks are selected. */
export const DAILY_TASKS = 1;

const DAY_MS = 86_400_000;
/** How many days before the end of the season the remaining days are shown. */
const COUNTDOWN_DAYS = 3;

/** Returns the number of days left once it is 3 or less; 0 before that, and -1 after the end. Times in milliseconds. */
export function daysLeft(endTime: number, now: number): number {
  const timeLeft = endTime - now;
  if (timeLeft <= 0) return -1;
  const isCountdownShown = timeLeft < COUNTDOWN_DAYS * DAY_MS;
  return isCountdownShown ? Math.ceil(timeLeft / DAY_MS) : 0;
}
