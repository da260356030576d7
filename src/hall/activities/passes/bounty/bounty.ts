import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { BountyReward } from '../../../../core/wire/hall/bounty.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import { toProps } from '../../../../services/player/items.ts';
import { createTrackRewards, type Level } from '../track/levels.ts';

declare module '../../../../core/config/D.ts' {
  interface Tables {
    BountyConfig: SeasonRow;
    Bountyreward: RewardRow;
  }
}
declare module '../../tasks/taskOrder.ts' {
  interface TaskRow {
    /** The task's group in the bounty pass, and how much experience it gives there. */
    taskType2?: number;
    taskValue?: number;
  }
}

/** A season of the bounty pass. Each list of items (`reward_show…`) is followed by a list of their amounts. */
interface SeasonRow {
  /** The goods with which players buy the season's card, then the same goods for iOS. */
  shop_id: number[];
  reward_show1: number[];
  reward_num1: number[];
  reward_show2: number[];
  reward_num2: number[];
}

/** The rewards of a level: items and amounts of the free ones (`normal_…`) and of the paid ones (`high_…`). */
interface RewardRow {
  bounty_lv: number;
  normal_gift?: number[];
  normal_num?: number[];
  high_gift?: number[];
  high_num?: number[];
  /** 1 for a big reward, which is shown long before the player can reach it. */
  if_highlight?: number;
}

/** Returns items with their amounts, leaving out entries whose id or amount is 0. */
export const nonEmptyProps = (items?: readonly number[], counts?: readonly number[]): Prop[] =>
  toProps(items, counts).filter(({ prop_id, prop_num }) => prop_id && prop_num);

/**
 * Returns the state of a paid reward. Some servers report it as open once its level is reached, but without the card it
 * can't be claimed.
 */
function paidState({ status2 }: BountyReward, hasCard: boolean): ClaimState {
  if (status2 === ClaimState.CLAIMABLE && !hasCard) return ClaimState.NOT_YET;
  return Math.min(status2, ClaimState.CLAIMED) as ClaimState;
}

/**
 * Returns the levels of the bounty pass. Levels that are missing from the configuration table are left out, because
 * they have nothing to show.
 */
export function bountyLevels(
  states: readonly BountyReward[],
  rows: Readonly<Record<number, RewardRow | undefined>>,
  hasCard: boolean,
): Level[] {
  const levels: Level[] = [];
  for (const state of states) {
    const row = rows[state.rewardid];
    if (!row) continue;
    levels.push({
      id: state.rewardid,
      level: row.bounty_lv,
      free: createTrackRewards(nonEmptyProps(row.normal_gift, row.normal_num), state.status1 as ClaimState),
      paid: createTrackRewards(nonEmptyProps(row.high_gift, row.high_num), paidState(state, hasCard)),
      isBig: row.if_highlight === 1,
    });
  }

  return levels;
}
