import { ShowType } from '../../../../core/constants/miniGames.ts';

/** What the server says of the lottery wheel. */
export interface LotteryData {
  /** Row of `rewardConfig` with a row for each cell. */
  reward: number;
  /** The cells that are open without the reminder. */
  subs_reward?: number;
  enable_subs?: boolean;
  free_rem_num: number;
  vip_add?: number;
  /** Spins left in each of the other ways. */
  lottery_rem_num?: number[];
  other?: { type: number }[];
  /** What a prize can be multiplied for, see `Offer`. */
  times_type?: number;
  times_num?: number;
  total_timestype?: number;
  total_rewardtype?: number;
  total_count?: number;
  total_reward?: { id: number; times: number }[];
  total_receive_step?: number[];
  /** Address of a picture with the rules. */
  url?: string;
}

/** What is claimed: `reward_type`. */
export const Take = { SPIN: 1, STEP: 2, AGAIN: 3 } as const;
export const Offer = { NONE: 1, ADVERT: 2, SHARE: 3 } as const;
/** What the rewards of many spins count. */
export const Total = { NONE: 1, DAYS: 2, SPINS: 3 } as const;
const ADVERT = 1;

type Spins = Pick<LotteryData, 'free_rem_num' | 'vip_add' | 'lottery_rem_num' | 'other'>;

/** How the next spin is paid. Where nothing can be shared, that way is passed over. */
export function spinFor({ free_rem_num, vip_add = 0, lottery_rem_num = [], other = [] }: Spins, canShare: boolean) {
  if (free_rem_num > 0 || vip_add > 0) return ShowType.Free;
  const modes = lottery_rem_num.map((left, at) => {
    if (left <= 0) return ShowType.None;
    return other[at]?.type === ADVERT ? ShowType.Ad : ShowType.share;
  });
  return modes.find((mode) => mode === ShowType.Ad || (mode === ShowType.share && canShare)) ?? ShowType.None;
}

export type StepState = 'claimed' | 'open' | 'locked';

export function stepState(times: number, { total_count = 0, total_receive_step = [] }: LotteryData): StepState {
  if (total_receive_step.includes(times)) return 'claimed';
  return total_count >= times ? 'open' : 'locked';
}
