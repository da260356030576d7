import { numToStr } from '../../../core/tools/numbers.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { RewardRow } from '../../../services/player/items.ts';

/** The state of a sign-in reward (`general_receiving_status`). */
export const DayRewardState = { ...ClaimState, MISSED: 3 } as const;
/** How a missed day, or the multiple of a reward, is paid for. */
export const PayMethod = { NONE: 1, ADVERT: 2, SHARE: 3, DIAMONDS: 4 } as const;
export const RecordType = { DAY: 1, STEP: 2 } as const;

interface Gift {
  /** The row of `rewardConfig` with the reward. */
  shop_id: number;
  general_receiving_status: number;
  /** 2 once the player has also multiplied the reward, for example by watching an advertisement. */
  double_claim_status: number;
}

export interface SevenDaysData {
  seven_day_gift_list: Gift[];
  /** The current day of the activity, counted from 1. */
  current_what_day: number;
  countersign_type: number;
  /** The price of making up a missed day, in diamonds. */
  jewel_num?: number;
  double_reward_type: number;
  ordinary_double_rate: number;
  accumulate_reward_list?: (Gift & { days: number })[];
  accumulate_sign_in_day: number;
  accumulate_reward_double_type: number;
  accumulate_reward_double_rate: number;
  /** 2 if a daily reminder is offered. */
  subscribe_type: number;
  /** The bonus that the player's VIP level adds to the rewards, in percent. */
  vip_add?: number;
  /** The look of the window, by default 1. */
  uistyle?: number;
}

/** Everything needed to show a reward in its cell, and to claim it. */
export interface DayRecord {
  /** Whether the reward is for one day or for several: a value of `RecordType`. */
  type: number;
  day: number;
  /** The number of the record among those of the same type, counted from 1. */
  index: number;
  desc: string;
  /** Address of the reward's picture. */
  respath: string;
  /** Whether the reward (`state1`) and its multiple (`state2`) have been claimed. Values of `DayRewardState`. */
  state1: number;
  state2: number;
  /** How a missed day is made up. A value of `PayMethod`. */
  buqian_state: number;
  /** Whether this is the reward of the current day. */
  select: boolean;
  isunlock: boolean;
  shop_id: number;
  /** How the reward can be multiplied, a value of `PayMethod`, and by how much. */
  fanbei_type: number;
  fanbei_rate: number;
}

type Rewards = Record<number, RewardRow | undefined>;

/** Returns the part of a record that depends only on the gift. */
function giftFields({ shop_id, general_receiving_status, double_claim_status }: Gift, rewards: Rewards) {
  const reward = rewards[shop_id];
  return {
    shop_id,
    state1: general_receiving_status,
    state2: double_claim_status,
    desc: reward?.reward_name ?? '',
    respath: reward?.reward_icon ?? '',
  };
}

/** Returns a record for each day. Days whose reward is unknown are left out. */
export function dayRecords(data: SevenDaysData, rewards: Rewards): DayRecord[] {
  const { current_what_day: today } = data;
  const records = (data.seven_day_gift_list ?? []).map((gift, index) => {
    const day = index + 1;
    return {
      ...giftFields(gift, rewards),
      type: RecordType.DAY,
      day,
      index: day,
      select: day === today,
      isunlock: day <= today,
      // How the day can be made up if it is missed, and how its reward can be multiplied.
      buqian_state: data.countersign_type,
      fanbei_type: data.double_reward_type,
      fanbei_rate: data.ordinary_double_rate,
    };
  });

  return records.filter(({ shop_id }) => rewards[shop_id]);
}

/** Returns a record for each extra reward for signing in on several days. Unknown rewards are left out. */
export function stepRecords(data: SevenDaysData, rewards: Rewards): DayRecord[] {
  const records = (data.accumulate_reward_list ?? []).map((gift, index) => ({
    ...giftFields(gift, rewards),
    type: RecordType.STEP,
    day: gift.days,
    index: index + 1,
    select: false,
    isunlock: gift.days <= data.accumulate_sign_in_day,
    // These rewards can't be made up, but they can be multiplied.
    buqian_state: PayMethod.NONE,
    fanbei_type: data.accumulate_reward_double_type,
    fanbei_rate: data.accumulate_reward_double_rate,
  }));

  return records.filter(({ shop_id }) => rewards[shop_id]);
}

/** Returns the number of days with a reward, by default 7. */
export const dayCount = ({ seven_day_gift_list: { length } = [] }: SevenDaysData): number => length || 7;

export type DayState = 'locked' | 'open' | 'makeUp' | 'claimed' | 'missed';

export function dayStateOf({
  isunlock: isUnlocked,
  state1: rewardState,
  buqian_state: makeUpMethod,
}: DayRecord): DayState {
  if (!isUnlocked) return 'locked';
  if (rewardState === DayRewardState.CLAIMED) return 'claimed';
  if (rewardState === DayRewardState.CLAIMABLE) return 'open';
  return makeUpMethod === PayMethod.NONE ? 'missed' : 'makeUp';
}

export function isClaimable(record: DayRecord): boolean {
  const state = dayStateOf(record);
  return state === 'open' || state === 'makeUp';
}

/** Returns what the popup offers after a reward, or null if no popup opens by default. */
export function multiplierOffer({ fanbei_type: method, state2 }: DayRecord): 'plain' | 'ad' | 'share' | null {
  const isMultipliedAlready = state2 === DayRewardState.CLAIMED;
  if (method === PayMethod.NONE) return 'plain';
  if (isMultipliedAlready) return null;
  if (method === PayMethod.ADVERT) return 'ad';
  return method === PayMethod.SHARE ? 'share' : null;
}

/** Returns a title such as "第三天". Only numbers up to ten are written as words. */
export const dayTitle = (day: number): string => `第${numToStr(day) || day}天`;
