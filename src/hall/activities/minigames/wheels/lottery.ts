import { ShowType } from '../../../../core/constants/miniGames.ts';
import { ClaimState, claimStateOf } from '../../../../core/wire/ClaimState.ts';

/** The details of the lottery wheel. */
export interface LotteryData {
  /** The row of `rewardConfig` that lists the prizes on the wheel, one for each cell. */
  reward: number;
  /**
   * The row of `rewardConfig` with the prizes that players can win without asking for a reminder of the next free spin.
   * The other prizes are then locked.
   */
  subs_reward?: number;
  enable_subs?: boolean;
  free_rem_num: number;
  vip_add?: number;
  /** How many spins are left for each of the ways to pay in `other`. */
  lottery_rem_num?: number[];
  other?: { type: number }[];
  /** What the player can do to multiply the prize of a spin (a value of `Offer`), and the factor. */
  times_type?: number;
  times_num?: number;
  /** What the player can do to multiply an extra reward: a value of `Offer`. */
  total_timestype?: number;
  /**
   * Whether players get extra rewards for a number of spins or of days (a value of `TotalKind`), and how many they have
   * reached.
   */
  total_rewardtype?: number;
  total_count?: number;
  /**
   * The extra rewards. `id` is a row of `rewardConfig`, and `times` is the number of spins or days that the reward
   * requires.
   */
  total_reward?: { id: number; times: number }[];
  /** The extra rewards that the player has already claimed, as their values of `times`. */
  total_receive_step?: number[];
  /** URL of a picture with the rules of the lottery wheel. */
  url?: string;
}

/**
 * What the player claims (`reward_type`): the prize of a spin, an extra reward, or the last prize again to multiply it.
 */
export const ClaimType = { SPIN: 1, STEP: 2, AGAIN: 3 } as const;
export const Offer = { NONE: 1, ADVERT: 2, SHARE: 3 } as const;
export const TotalKind = { NONE: 1, DAYS: 2, SPINS: 3 } as const;
/** The `type` of payment for spins that cost an advertisement. For all other types, the player has to share. */
const PAID_BY_ADVERT = 1;

type SpinCounts = Pick<LotteryData, 'free_rem_num' | 'vip_add' | 'lottery_rem_num' | 'other'>;

/** Returns how the next spin is paid for. Sharing is skipped where it isn't possible. */
export function nextSpinType(
  { free_rem_num: freeSpins, vip_add: vipSpins = 0, lottery_rem_num: paidSpins = [], other: payments = [] }: SpinCounts,
  canShare: boolean,
) {
  if (freeSpins > 0 || vipSpins > 0) return ShowType.Free;

  for (const [index, spinsLeft] of paidSpins.entries()) {
    const hasSpinsLeft = spinsLeft > 0;
    if (!hasSpinsLeft) continue;

    const isPaidByAdvert = payments[index]?.type === PAID_BY_ADVERT;
    if (isPaidByAdvert) return ShowType.Ad;
    if (canShare) return ShowType.share;
  }

  return ShowType.None;
}

export const stepState = (times: number, { total_count = 0, total_receive_step = [] }: LotteryData): ClaimState =>
  claimStateOf({ isReached: total_count >= times, isClaimed: total_receive_step.includes(times) });

/** The number of free spins that the player has left, and of extra rewards that they can claim. */
export function claimableCount(data: LotteryData): number {
  const { free_rem_num: freeSpins, vip_add: vipSpins = 0, total_reward: extraRewards = [] } = data;
  const openRewards = extraRewards.filter(({ times }) => stepState(times, data) === ClaimState.CLAIMABLE);
  return freeSpins + vipSpins + openRewards.length;
}
