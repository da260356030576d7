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
  /** How a prize can be multiplied. A value of `Offer`. */
  times_type?: number;
  times_num?: number;
  total_timestype?: number;
  total_rewardtype?: number;
  total_count?: number;
  total_reward?: { id: number; times: number }[];
  total_receive_step?: number[];
  /** URL of a picture with the rules. */
  url?: string;
}

/** The kind of reward to claim (`reward_type`). */
export const ClaimType = { SPIN: 1, STEP: 2, AGAIN: 3 } as const;
export const Offer = { NONE: 1, ADVERT: 2, SHARE: 3 } as const;
/** What is counted for the extra rewards (`total_rewardtype`). */
export const TotalKind = { NONE: 1, DAYS: 2, SPINS: 3 } as const;
const ADVERT = 1;

type SpinCounts = Pick<LotteryData, 'free_rem_num' | 'vip_add' | 'lottery_rem_num' | 'other'>;

/** Returns how the next spin is paid for. Sharing is skipped where it isn't possible. */
export function nextSpinType(
  { free_rem_num, vip_add = 0, lottery_rem_num = [], other = [] }: SpinCounts,
  canShare: boolean,
) {
  if (free_rem_num > 0 || vip_add > 0) return ShowType.Free;
  const modes = lottery_rem_num.map((left, at) => {
    if (left <= 0) return ShowType.None;
    return other[at]?.type === ADVERT ? ShowType.Ad : ShowType.share;
  });
  return modes.find((mode) => mode === ShowType.Ad || (mode === ShowType.share && canShare)) ?? ShowType.None;
}

type StepState = 'claimed' | 'open' | 'locked';

export function stepState(times: number, { total_count = 0, total_receive_step = [] }: LotteryData): StepState {
  if (total_receive_step.includes(times)) return 'claimed';
  return total_count >= times ? 'open' : 'locked';
}
