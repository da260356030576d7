import { D } from '../../core/config/D.ts';
import type { RewardCell } from '../../services/player/rewards/rewards.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    guide: DayGift;
    subscribe: { id: number; templateID: string };
  }
}

/** The gift for one of a new player's first days. */
export interface DayGift {
  id: number;
  /** Ids of the day's rewards in `rewardConfig`. */
  rewardid: number[];
  /** Labels of the buttons with which the day's gift is claimed. */
  btn_text: string[];
  /**
   * The ways to claim a larger gift (values of `Way`), and in the next field the multiplier for each. Some days have
   * none.
   */
  btn_state?: (number | string)[];
  btn_Magnification?: number[];
}

export const Way = { VIDEO: 2, SUBSCRIPTION: 4, FAVORITE: 5 } as const;

/** Returns the multiplier of the gift for the given way of claiming it. */
export function multiplierOf({ btn_state = [], btn_Magnification = [] }: DayGift, way: number): number {
  const index = btn_state.findLastIndex((listedWay) => Number(listedWay) === way);
  return btn_Magnification[index] ?? 1;
}

/** Returns the names, amounts and pictures of a day's rewards. */
export function giftCells({ rewardid }: DayGift): RewardCell[] {
  const rows = rewardid.map((id) => D.rewardConfig[id]).filter((row) => row !== undefined);
  return rows.map(({ reward_name: name = '', reward_info: count = '', reward_icon: icon = '', prop_ids }) => ({
    prop_id: prop_ids?.[0] ?? 0,
    name,
    count,
    icon,
  }));
}
