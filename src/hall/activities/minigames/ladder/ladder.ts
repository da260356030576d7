import { ClaimState, fromOneBased } from '../../../../core/wire/ClaimState.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import { goalProgress } from '../../base/goalProgress.ts';

interface LadderLevel {
  id: number;
  /** How many games the player has to play to reach this level. */
  desk_num: number;
  /**
   * The item id and amount of the free reward, then those of the two paid rewards, which the player can claim only
   * after buying access to them.
   */
  reward: number;
  reward_num: number;
  reward_higha: number;
  reward_higha_num: number;
  reward_highb: number;
  reward_highb_num: number;
}

interface Received {
  is_receive: number;
}

export interface LadderData {
  confs: LadderLevel[];
  u_data: {
    game_count: number;
    /** The state of each level's free reward, and the state that its two paid rewards share. */
    normal_info?: Received[];
    superior_info?: Received[];
    /** Whether the player has bought access to the paid rewards: a value of `Track`. */
    is_unlock_superior: number;
  };
  /** The goods that give access to the paid rewards. */
  goods_id: number;
}

export const Track = { FOR_SALE: 1, OPEN: 2 } as const;
/** The kind of reward to claim (`reward_type`). */
export const RewardKind = { ANY: 0, FREE: 1, SUPERIOR: 2 } as const;
/** How many rewards to claim at once (`receive_type`). */
export const ClaimScope = { ONE: 1, ALL: 2 } as const;

/** One of the rewards of a level. */
export interface LevelReward extends Prop {
  id: number;
  status: ClaimState;
  unlocked: boolean;
  reward_type: number;
}

export interface Row {
  id: number;
  desk_num: number;
  itemlist: LevelReward[];
}

/** Returns each level with its three rewards: first the free one, then the two paid ones. */
export function ladderRows({ confs, u_data }: LadderData): Row[] {
  const hasPaidAccess = u_data.is_unlock_superior === Track.OPEN;

  return confs.map((level, index) => {
    const { id, desk_num } = level;
    const freeStatus = fromOneBased(u_data.normal_info?.[index]?.is_receive);
    const free = { id, status: freeStatus, unlocked: true, reward_type: RewardKind.FREE };

    // The server reports one state for both paid rewards of a level.
    const paidStatus = fromOneBased(u_data.superior_info?.[index]?.is_receive);
    const paid = { id, status: paidStatus, unlocked: hasPaidAccess, reward_type: RewardKind.SUPERIOR };

    return {
      id,
      desk_num,
      itemlist: [
        { prop_id: level.reward, prop_num: level.reward_num, ...free },
        { prop_id: level.reward_higha, prop_num: level.reward_higha_num, ...paid },
        { prop_id: level.reward_highb, prop_num: level.reward_highb_num, ...paid },
      ],
    };
  });
}

const isClaimable = ({ status, unlocked }: LevelReward): boolean => status === ClaimState.CLAIMABLE && unlocked;
export const hasClaimableReward = ({ itemlist }: Row): boolean => itemlist.some(isClaimable);

/**
 * Returns the level to show first: the first one with something to claim, or else the last one that the player has
 * reached.
 */
export function levelToShow(rows: readonly Row[], games: number): number {
  const claimableIndex = rows.findIndex(hasClaimableReward);
  if (claimableIndex >= 0) return claimableIndex;
  const lastReachedIndex = rows.findLastIndex(({ desk_num }) => desk_num <= games);
  return Math.max(0, lastReachedIndex);
}

/** Returns how far the bar is filled, from 0 to 1. Each level is reached at the middle of its part of the bar. */
export function barProgress(rows: readonly Row[], games: number): number {
  const goals = rows.map(({ desk_num }) => desk_num);
  const progress = goalProgress(goals, games);
  if (progress >= rows.length) return 1;
  // On the progress bar, the way to the first level is only half as long as the way from one level to the next.
  const filledColumns = progress < 1 ? progress / 2 : progress - 0.5;
  return filledColumns / rows.length;
}
