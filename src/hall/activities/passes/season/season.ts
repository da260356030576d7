import { D } from '../../../../core/config/D.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import { rewardOf } from '../../../../services/player/items.ts';
import type { GradedTask } from '../../taskPages/gradedTasks.ts';
import { type Level, Standing, sideOf } from '../track/levels.ts';

/** A level as the season has it. Rewards are rows of `rewardConfig`. */
export interface SeasonLevel {
  levelid: number;
  /** What it takes to get there from the level before, in experience or in diamonds. */
  exp: number;
  cost: number;
  reward_free?: number;
  reward_card?: number;
  is_highlight?: number;
}

export interface SeasonConfig {
  /** Goods: the paid track, and all levels together with it. */
  shopid: number;
  due_shop: number;
  levellist: SeasonLevel[];
  /** Seconds. */
  time_end: number;
  /** All levels are offered below this one. */
  limit_lv: number;
  /** Rows of `rewardConfig`: what the paid track gives at once, and the season's final prize. */
  buyrewardid: number;
  finalrewardid: number;
}

/** How the player stands in it. */
export interface SeasonUser {
  user_lv: number;
  user_exp: number;
  isbuy: number;
  /** Ids of the levels claimed. */
  status_free: number[];
  status_card: number[];
  /** 1 at the top level. */
  schedule_state: number;
  /** 1 when all levels aren't offered any more. */
  end_status: number;
}

export interface SeasonTasks {
  task_list_1?: GradedTask[];
  task_list_2?: GradedTask[];
}

export const NOBODY: Readonly<SeasonUser> = {
  user_lv: 0,
  user_exp: 0,
  isbuy: 0,
  status_free: [],
  status_card: [],
  schedule_state: 0,
  end_status: 0,
};

/** By `itemType`: dresses first. */
const ORDER = [7, 19, 20, 21, 1, 99];

function rankOf(itemId: number): number {
  const at = ORDER.indexOf(D.itemList[itemId]?.itemType ?? -1);
  return at < 0 ? ORDER.length : at;
}

export const inItemOrder = (props: readonly Prop[]): Prop[] =>
  props.toSorted((a, b) => rankOf(a.prop_id) - rankOf(b.prop_id) || a.prop_id - b.prop_id);

export const sortedRewardOf = (id?: number): Prop[] => inItemOrder(rewardOf(id));

/** What each level gives, and how that stands for the player. */
export function levelsOf(rows: readonly SeasonLevel[], user: SeasonUser): Level[] {
  const standing = (id: number, claimed: readonly number[], isTrackOpen: boolean): Standing => {
    if (claimed.includes(id)) return Standing.CLAIMED;
    return isTrackOpen && id <= user.user_lv ? Standing.OPEN : Standing.CLOSED;
  };
  return rows.map(({ levelid: id, reward_free, reward_card, is_highlight }) => ({
    id,
    level: id,
    free: sideOf(sortedRewardOf(reward_free), standing(id, user.status_free, true)),
    paid: sideOf(sortedRewardOf(reward_card), standing(id, user.status_card, user.isbuy === 1)),
    isBig: is_highlight === 1,
  }));
}

const DAY = 86_400_000;

/** Days to the end while it is near: 1 to 3. Before that 0, and -1 when it is over. */
export function daysLeft(end: number, now: number): number {
  if (now >= end) return -1;
  return end - now < 3 * DAY ? Math.ceil((end - now) / DAY) : 0;
}
