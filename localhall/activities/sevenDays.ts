import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { claimStateOf } from '../../src/core/wire/ClaimState.ts';
import {
  DayRewardState,
  PayMethod,
  RecordType,
  type SevenDaysData,
} from '../../src/hall/activities/signIn/sevenDays.ts';
import type { ActivityKind, ActivityKinds, LocalActivity } from '../activity.ts';
import { today } from '../days.ts';
import { refuse } from '../handler.ts';
import { addItems, type Prop, takeItems } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS } from '../items.ts';
import { type Player, playerData } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { ShopError } from '../tables/shopErrors.ts';

const { ActTypeSevenSignIn, ActTypeSevenSignInGQ: act_type } = ActiveType;

const DAY_REWARDS = [401, 402, 403, 404, 405, 406, 407];
const STEP_REWARDS = [
  { days: 2, shop_id: 402 },
  { days: 4, shop_id: 405 },
  { days: 7, shop_id: 407 },
];

/** A player's current cycle of signing in on seven days. */
interface Round {
  /** The first day of the cycle, as numbered by `today`. */
  first: number;
  days: number[];
  steps: number[];
  /** The sign-in rewards that the player has claimed a second time to double them, as "kind/index". */
  doubled: string[];
}

function roundOf(player: Player, actId: number): Round {
  const rounds = playerData<Record<number, Round>>(player, 'sevenDays', () => ({}));
  const current = rounds[actId];
  if (current && today() - current.first < DAY_REWARDS.length) return current;
  const round: Round = { first: today(), days: [], steps: [], doubled: [] };
  rounds[actId] = round;
  return round;
}

/** Returns the current day of a seven-day sign-in, counted from 1. */
const currentDayOf = ({ first }: Round) => today() - first + 1;

function dayStateOf(round: Round, day: number): number {
  if (round.days.includes(day)) return DayRewardState.CLAIMED;
  if (day < currentDayOf(round)) return DayRewardState.MISSED;
  return day === currentDayOf(round) ? DayRewardState.CLAIMABLE : DayRewardState.NOT_YET;
}

/**
 * Returns the state of an extra reward for signing in on several of the seven days. These rewards are counted from 1.
 */
const stepStateOf = ({ days, steps }: Round, step: number) =>
  claimStateOf({ isReached: days.length >= STEP_REWARDS[step - 1]!.days, isClaimed: steps.includes(step) });

/** Returns the state of a reward. Depending on `recordType`, `index` is a day or the number of an extra reward. */
const stateOf = (round: Round, recordType: number, index: number) =>
  recordType === RecordType.STEP ? stepStateOf(round, index) : dayStateOf(round, index);

const doubledKey = (recordType: number, index: number) => `${recordType}/${index}`;

/** Additional data that only some of the seven-day sign-in activities have, by activity id. */
const EXTRA_DATA: Record<number, Partial<SevenDaysData> | undefined> = {
  1073: { vip_add: 10 },
  1080: { uistyle: 2 },
  1081: { uistyle: 3 },
  1082: { uistyle: 4 },
  1084: { uistyle: 5, countersign_type: PayMethod.DIAMONDS, jewel_num: 5 },
};

/** Returns the price of signing in for a missed day in this activity. */
const costOf = (actId: number): Prop[] => {
  const { jewel_num = 0 } = EXTRA_DATA[actId] ?? {};
  return jewel_num ? [{ prop_id: DIAMONDS, prop_num: jewel_num }] : [];
};

/** The reward for a day or a step in this activity. Coins include the activity's bonus, `vip_add` percent. */
function rewardFor(actId: number, shopId: number | undefined): Prop[] {
  const { vip_add = 0 } = EXTRA_DATA[actId] ?? {};
  const withBonus = ({ prop_num }: Prop) => Math.floor((prop_num * (100 + vip_add)) / 100);
  return rewardOf(shopId).map((prop) => (prop.prop_id === COINS ? { ...prop, prop_num: withBonus(prop) } : prop));
}

/** The `claim_type` for doubling a reward: a reward that was already claimed is given once more. */
const CLAIM_MULTIPLE = 2;

const kind: ActivityKind<SevenDaysData> = {
  data: (player, { act_id }): SevenDaysData => {
    const round = roundOf(player, act_id);
    const giftFields = (recordType: number, index: number, shop_id: number) => {
      const isDoubled = round.doubled.includes(doubledKey(recordType, index));
      return {
        shop_id,
        general_receiving_status: stateOf(round, recordType, index),
        double_claim_status: isDoubled ? DayRewardState.CLAIMED : DayRewardState.CLAIMABLE,
      };
    };

    return {
      seven_day_gift_list: DAY_REWARDS.map((shop_id, dayIndex) => giftFields(RecordType.DAY, dayIndex + 1, shop_id)),
      accumulate_reward_list: STEP_REWARDS.map(({ days, shop_id }, stepIndex) => ({
        days,
        ...giftFields(RecordType.STEP, stepIndex + 1, shop_id),
      })),
      current_what_day: currentDayOf(round),
      accumulate_sign_in_day: round.days.length,
      countersign_type: PayMethod.ADVERT,
      double_reward_type: PayMethod.ADVERT,
      ordinary_double_rate: 2,
      accumulate_reward_double_type: PayMethod.ADVERT,
      accumulate_reward_double_rate: 2,
      subscribe_type: 1,
      ...EXTRA_DATA[act_id],
    };
  },
  claimable: (player, { act_id }) => {
    const round = roundOf(player, act_id);
    const dayStates = DAY_REWARDS.map((_, dayIndex) => dayStateOf(round, dayIndex + 1));
    const stepStates = STEP_REWARDS.map((_, stepIndex) => stepStateOf(round, stepIndex + 1));
    return [...dayStates, ...stepStates].filter((state) => state === DayRewardState.CLAIMABLE).length;
  },
  isOver: (player, { act_id }) => {
    const round = roundOf(player, act_id);
    return round.days.length === currentDayOf(round);
  },
  // Ignores which reward the client names and looks it up by the day or step instead.
  claim: (hall, player, { act_id, seven_reward_type: recordType = 0, new_day_index: index = 0, claim_type }) => {
    const round = roundOf(player, act_id);
    const isStep = recordType === RecordType.STEP;
    const rewardId = isStep ? STEP_REWARDS[index - 1]?.shop_id : DAY_REWARDS[index - 1];
    if (!rewardId) return refuse(ActivityError.NOTHING_TO_CLAIM);

    const state = stateOf(round, recordType, index);
    if (claim_type === CLAIM_MULTIPLE) {
      const key = doubledKey(recordType, index);
      const canBeDoubled = state === DayRewardState.CLAIMED && !round.doubled.includes(key);
      if (!canBeDoubled) return refuse(ActivityError.NOTHING_TO_CLAIM);
      round.doubled.push(key);
    } else {
      const isMissed = state === DayRewardState.MISSED;
      if (state !== DayRewardState.CLAIMABLE && !isMissed) return refuse(ActivityError.NOTHING_TO_CLAIM);
      if (isMissed && !takeItems(hall, player, costOf(act_id))) return refuse(ShopError.TOO_EXPENSIVE);
      const claimed = isStep ? round.steps : round.days;
      claimed.push(index);
    }

    const reward_new = rewardFor(act_id, rewardId);
    addItems(hall, player, reward_new);
    return { reward_new };
  },
};

export const activities: LocalActivity[] = [
  { act_id: 1073, act_type: ActTypeSevenSignIn, act_name: '七日签到', scenes: ['HALL', 'FREE_COINS'] },
  { act_id: 1080, act_type, act_name: '新年签到', scenes: ['HALL'] },
  { act_id: 1081, act_type, act_name: '春节签到', scenes: ['HALL'] },
  { act_id: 1082, act_type, act_name: '回归签到', scenes: ['COMEBACK'] },
  { act_id: 1084, act_type, act_name: '七日签到', scenes: ['MAKE_TEN_TASKS'] },
];

export const kinds: ActivityKinds = { [ActTypeSevenSignIn]: kind, [act_type]: kind };
