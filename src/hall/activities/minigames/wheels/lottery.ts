import { ShowType } from '../../../../core/constants/miniGames.ts';

/** The details of the lottery wheel. */
export interface LotteryData {
  /** The row of `rewardConfig` that lists the prizes on the wheel, one for each cell. */
  reward: number;
  /** The row of `rewardConfig` that lists the prizes a player can win without the reminder. */
  subs_reward?: number;
  enable_subs?: boolean;
  free_rem_num: number;
  vip_add?: number;
  /** How many spins are left for each of the ways to pay in `other`. */
  lottery_rem_num?: number[];
  other?: { type: number }[];
  /** How the prize of a spin can be multiplied, a value of `Offer`, and by how much. */
  times_type?: number;
  times_num?: number;
  /** How an extra reward can be multiplied. A value of `Offer`. */
  total_timestype?: number;
  /** What is counted for the extra rewards. A value of `TotalKind`. */
  total_rewardtype?: number;
  total_count?: number;
  /** The extra rewards: a row of `rewardConfig`, and the count at which the player gets it. */
  total_reward?: { id: number; times: number }[];
  /** The counts whose extra rewards have been claimed. */
  total_receive_step?: number[];
  /** URL of a picture with the rules of the lottery wheel. */
  url?: string;
}

/** The kind of reward to claim (`reward_type`). */
export const ClaimType = { SPIN: 1, STEP: 2, AGAIN: 3 } as const;
export const Offer = { NONE: 1, ADVERT: 2, SHARE: 3 } as const;
export const TotalKind = { NONE: 1, DAYS: 2, SPINS: 3 } as const;
/** The `type` in `other` of spins that are paid for with an advertisement; all others are paid for by sharing. */
const PAID_BY_ADVERT = 1;

type SpinCounts = Pick<LotteryData, 'free_rem_num' | 'vip_add' | 'lottery_rem_num' | 'other'>;

/** Returns how the next spin is paid for. Sharing is skipped where it isn't possible. */
export function nextSpinType(
  { free_rem_num: freeSpins, vip_add: vipSpins = 0, lottery_rem_num: paidSpins = [], other: payments = [] }: SpinCounts,
  canShare: boolean,
) {
  if (freeSpins > 0 || vipSpins > 0) return ShowType.Free;
  for (const [index, spinsLeft] of paidSpins.entries()) {
    const isPaidByAdvert = payments[index]?.type === PAID_BY_ADVERT;
    if (spinsLeft > 0 && isPaidByAdvert) return ShowType.Ad;
    if (spinsLeft > 0 && canShare) return ShowType.share;
  }
  return ShowType.None;
}

type StepState = 'claimed' | 'open' | 'locked';

export function stepState(times: number, { total_count = 0, total_receive_step = [] }: LotteryData): StepState {
  if (total_receive_step.includes(times)) return 'claimed';
  return total_count >= times ? 'open' : 'locked';
}
