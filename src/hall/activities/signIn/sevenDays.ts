import { numToStr } from '../../../core/tools/numbers.ts';
import type { RewardRow } from '../../../services/player/items.ts';

/** How far a reward is: `general_receiving_status`. */
export const Claimed = { LATER: 0, OPEN: 1, DONE: 2, MISSED: 3 } as const;
/** What a missed day, or a multiple, is had for. */
export const Way = { NONE: 1, ADVERT: 2, SHARE: 3, DIAMONDS: 4 } as const;
export const Kind = { DAY: 1, STEP: 2 } as const;

interface Gift {
  /** Row of `rewardConfig`. */
  shop_id: number;
  general_receiving_status: number;
  /** 2 once its multiple was taken too. */
  double_claim_status: number;
}

export interface SevenDaysData {
  seven_day_gift_list: Gift[];
  /** From 1. */
  current_what_day: number;
  countersign_type: number;
  /** Diamonds for a missed day. */
  jewel_num?: number;
  double_reward_type: number;
  ordinary_double_rate: number;
  accumulate_reward_list?: (Gift & { days: number })[];
  accumulate_sign_in_day: number;
  accumulate_reward_double_type: number;
  accumulate_reward_double_rate: number;
  /** 2 offers to be reminded every day. */
  subscribe_type: number;
  /** Percent. */
  vip_add?: number;
}

/** A reward as its cell shows it and as it is claimed. */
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

/** What nobody knows the reward of is left out. */
function recordOf(
  gift: Gift,
  rewards: Rewards,
  more: Omit<DayRecord, 'desc' | 'respath' | 'state1' | 'state2' | 'shop_id'>,
) {
  const { shop_id, general_receiving_status: state1, double_claim_status: state2 } = gift;
  const row = rewards[shop_id];
  if (!row) return [];
  return [{ ...more, shop_id, state1, state2, desc: row.reward_name ?? '', respath: row.reward_icon ?? '' }];
}

export function dayRecords(data: SevenDaysData, rewards: Rewards): DayRecord[] {
  const { current_what_day: today, countersign_type: buqian_state } = data;
  const { double_reward_type: fanbei_type, ordinary_double_rate: fanbei_rate } = data;
  return (data.seven_day_gift_list ?? []).flatMap((gift, at) => {
    const day = at + 1;
    const place = { type: Kind.DAY, day, index: day, select: day === today, isunlock: day <= today };
    return recordOf(gift, rewards, { ...place, buqian_state, fanbei_type, fanbei_rate });
  });
}

export function stepRecords(data: SevenDaysData, rewards: Rewards): DayRecord[] {
  const { accumulate_reward_double_type: fanbei_type, accumulate_reward_double_rate: fanbei_rate } = data;
  return (data.accumulate_reward_list ?? []).flatMap((gift, at) => {
    const { days: day } = gift;
    const isunlock = day <= data.accumulate_sign_in_day;
    const place = { type: Kind.STEP, day, index: at + 1, select: false, isunlock, buqian_state: Way.NONE };
    return recordOf(gift, rewards, { ...place, fanbei_type, fanbei_rate });
  });
}

/** Of the days that a round has. */
export const roundOf = ({ seven_day_gift_list: { length } = [] }: SevenDaysData): number => length || 7;

export type Standing = 'locked' | 'open' | 'makeUp' | 'claimed' | 'missed';

export function standingOf({ isunlock, state1, buqian_state }: DayRecord): Standing {
  if (!isunlock) return 'locked';
  if (state1 === Claimed.DONE) return 'claimed';
  if (state1 === Claimed.OPEN) return 'open';
  return buqian_state === Way.NONE ? 'missed' : 'makeUp';
}

export const canHave = (record: DayRecord): boolean => ['open', 'makeUp'].includes(standingOf(record));

/** What the popup offers after a reward; null for no popup at all. */
export function offerFor({ fanbei_type, state2 }: DayRecord): 'plain' | 'ad' | 'share' | null {
  if (fanbei_type === Way.NONE) return 'plain';
  if (state2 === Claimed.DONE) return null;
  return fanbei_type === Way.ADVERT ? 'ad' : fanbei_type === Way.SHARE ? 'share' : null;
}

/** "第三天"; there are words up to ten. */
export const dayTitle = (day: number): string => `第${numToStr(day) || day}天`;
