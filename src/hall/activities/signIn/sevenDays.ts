import { numToStr } from '../../../core/tools/numbers.ts';
import type { RewardRow } from '../../../services/player/items.ts';

/** The state of a reward (`general_receiving_status`). */
export const DayRewardState = { LATER: 0, OPEN: 1, DONE: 2, MISSED: 3 } as const;
/** How a missed day, or the multiple of a reward, is paid for. */
export const PayMethod = { NONE: 1, ADVERT: 2, SHARE: 3, DIAMONDS: 4 } as const;
export const RecordType = { DAY: 1, STEP: 2 } as const;

interface Gift {
  /** The id of a row in `rewardConfig`. */
  shop_id: number;
  general_receiving_status: number;
  /** 2 once the multiplied reward has been claimed, too. */
  double_claim_status: number;
}

export interface SevenDaysData {
  seven_day_gift_list: Gift[];
  /** Counted from 1. */
  current_what_day: number;
  countersign_type: number;
  /** The price of a missed day, in diamonds. */
  jewel_num?: number;
  double_reward_type: number;
  ordinary_double_rate: number;
  accumulate_reward_list?: (Gift & { days: number })[];
  accumulate_sign_in_day: number;
  accumulate_reward_double_type: number;
  accumulate_reward_double_rate: number;
  /** 2 if a daily reminder is offered. */
  subscribe_type: number;
  /** The VIP bonus, in percent. */
  vip_add?: number;
}

/** Everything needed to show a reward in its cell, and to claim it. */
export interface DayRecord {
  type: number;
  day: number;
  index: number;
  desc: string;
  respath: string;
  state1: number;
  state2: number;
  buqian_state: number;
  select: boolean;
  isunlock: boolean;
  shop_id: number;
  fanbei_type: number;
  fanbei_rate: number;
}

type Rewards = Record<number, RewardRow | undefined>;

/** Returns an empty list if the reward is unknown. */
function recordOf(
  gift: Gift,
  rewards: Rewards,
  details: Omit<DayRecord, 'desc' | 'respath' | 'state1' | 'state2' | 'shop_id'>,
) {
  const { shop_id, general_receiving_status: state1, double_claim_status: state2 } = gift;
  const row = rewards[shop_id];
  if (!row) return [];
  return [{ ...details, shop_id, state1, state2, desc: row.reward_name ?? '', respath: row.reward_icon ?? '' }];
}

export function dayRecords(data: SevenDaysData, rewards: Rewards): DayRecord[] {
  const { current_what_day: today, countersign_type: buqian_state } = data;
  const { double_reward_type: fanbei_type, ordinary_double_rate: fanbei_rate } = data;
  return (data.seven_day_gift_list ?? []).flatMap((gift, at) => {
    const day = at + 1;
    const position = { type: RecordType.DAY, day, index: day, select: day === today, isunlock: day <= today };
    return recordOf(gift, rewards, { ...position, buqian_state, fanbei_type, fanbei_rate });
  });
}

export function stepRecords(data: SevenDaysData, rewards: Rewards): DayRecord[] {
  const { accumulate_reward_double_type: fanbei_type, accumulate_reward_double_rate: fanbei_rate } = data;
  return (data.accumulate_reward_list ?? []).flatMap((gift, at) => {
    const { days: day } = gift;
    const isunlock = day <= data.accumulate_sign_in_day;
    const position = {
      type: RecordType.STEP,
      day,
      index: at + 1,
      select: false,
      isunlock,
      buqian_state: PayMethod.NONE,
    };
    return recordOf(gift, rewards, { ...position, fanbei_type, fanbei_rate });
  });
}

/** Returns the number of days with a reward, by default 7. */
export const dayCount = ({ seven_day_gift_list: { length } = [] }: SevenDaysData): number => length || 7;

export type DayState = 'locked' | 'open' | 'makeUp' | 'claimed' | 'missed';

export function dayStateOf({ isunlock, state1, buqian_state }: DayRecord): DayState {
  if (!isunlock) return 'locked';
  if (state1 === DayRewardState.DONE) return 'claimed';
  if (state1 === DayRewardState.OPEN) return 'open';
  return buqian_state === PayMethod.NONE ? 'missed' : 'makeUp';
}

export const isClaimable = (record: DayRecord): boolean => ['open', 'makeUp'].includes(dayStateOf(record));

/** Returns what the popup offers after a reward, or null if no popup opens by default. */
export function multiplierOffer({ fanbei_type, state2 }: DayRecord): 'plain' | 'ad' | 'share' | null {
  if (fanbei_type === PayMethod.NONE) return 'plain';
  if (state2 === DayRewardState.DONE) return null;
  return fanbei_type === PayMethod.ADVERT ? 'ad' : fanbei_type === PayMethod.SHARE ? 'share' : null;
}

/** Returns a title such as "第三天". Only numbers up to ten are written as words. */
export const dayTitle = (day: number): string => `第${numToStr(day) || day}天`;
