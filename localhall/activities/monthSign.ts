import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { ClaimState, claimStateOf } from '../../src/core/wire/ClaimState.ts';
import {
  DayState,
  MakeUp,
  type MonthData,
  type MonthEntry,
  Multiplier,
} from '../../src/hall/activities/signIn/monthDays.ts';
import { RecordType } from '../../src/hall/activities/signIn/sevenDays.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems, dressGrantedBy, type Prop, REPLACEMENT, takeItems } from '../handlers/bagItems.ts';
import { COINS, CRYSTALS, DIAMONDS, DOUBLE_CARD, MEGAPHONE } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { multiplyProps } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { ShopError } from '../tables/shopErrors.ts';

const { ActTypeMonthSign: act_type } = ActiveType;
const MAX_MAKE_UPS = 3;
const MAKE_UP_COST: Prop = { prop_id: COINS, prop_num: 500 };
/** The factor by which an advertisement multiplies the reward for signing in. */
const AD_MULTIPLIER = 2;

/** The rewards for signing in, by weekday from Sunday on. */
const WEEKDAY_REWARDS: Prop[] = [
  { prop_id: DIAMONDS, prop_num: 5 },
  { prop_id: COINS, prop_num: 1000 },
  { prop_id: DOUBLE_CARD, prop_num: 1 },
  { prop_id: COINS, prop_num: 2000 },
  { prop_id: CRYSTALS, prop_num: 50 },
  { prop_id: COINS, prop_num: 3000 },
  { prop_id: MEGAPHONE, prop_num: 1 },
];
/** The additional rewards for signing in on this many days of a month. */
const STEP_REWARDS: { days: number; prop: Prop }[] = [
  { days: 3, prop: { prop_id: COINS, prop_num: 5000 } },
  { days: 7, prop: { prop_id: DOUBLE_CARD, prop_num: 3 } },
  { days: 14, prop: { prop_id: COINS, prop_num: 20000 } },
  { days: 21, prop: { prop_id: DIAMONDS, prop_num: 50 } },
  { days: 28, prop: { prop_id: 20002, prop_num: 1 } },
];

/**
 * Returns what players get who have watched an advertisement: a multiple of the reward, or a skin and some coins, because
 * nobody can own a skin twice.
 */
const multiplied = (reward: Prop): Prop[] =>
  dressGrantedBy(reward.prop_id) ? [reward, REPLACEMENT] : multiplyProps([reward], AD_MULTIPLIER);

interface Month {
  /** The year and month in which the player signed in. All progress is reset when a new month begins. */
  name: string;
  signed: number[];
  steps: number[];
  makeUps: number;
}

const currentDate = () => new Date(1000 * seconds());

function monthOf(player: Player): Month {
  const now = currentDate();
  const name = `${now.getFullYear()}-${now.getMonth() + 1}`;
  const saved = playerData<{ month?: Month }>(player, 'monthSign', () => ({}));
  if (saved.month?.name !== name) {
    saved.month = { name, signed: [], steps: [], makeUps: MAX_MAKE_UPS };
  }

  return saved.month;
}

function dayState({ signed, makeUps }: Month, day: number): number {
  const today = currentDate().getDate();
  if (signed.includes(day)) return DayState.SIGNED;
  if (day === today) return DayState.TODAY;
  if (day > today) return DayState.LATER;
  return makeUps > 0 ? DayState.MAKE_UP : DayState.NO_MAKE_UP;
}

function rewardFor(day: number): Prop {
  const now = currentDate();
  return WEEKDAY_REWARDS[new Date(now.getFullYear(), now.getMonth(), day).getDay()]!;
}

const stepState = ({ signed, steps }: Month, days: number) =>
  claimStateOf({ isReached: signed.length >= days, isClaimed: steps.includes(days) });

/**
 * Marks the additional reward for signing in on this many days as claimed and returns it, or undefined if it can't be
 * claimed.
 */
function claimStep(month: Month, days: number): Prop | undefined {
  const step = STEP_REWARDS.find((other) => other.days === days);
  if (!step || stepState(month, days) !== ClaimState.CLAIMABLE) return undefined;
  month.steps.push(days);
  return step.prop;
}

/** Signs in for today or, against payment, for a missed day. Returns an error id if that isn't possible. */
function signInFor(hall: HallServer, player: Player, day: number): number | undefined {
  const month = monthOf(player);
  const state = day > 0 ? dayState(month, day) : DayState.LATER;
  if (state !== DayState.TODAY && state !== DayState.MAKE_UP) return ActivityError.NOTHING_TO_CLAIM;

  if (state === DayState.MAKE_UP) {
    if (!takeItems(hall, player, [MAKE_UP_COST])) return ShopError.TOO_EXPENSIVE;
    month.makeUps--;
  }

  month.signed.push(day);

  return undefined;
}

export const activities: LocalActivity[] = [
  { act_id: 1055, act_type, act_name: '每月签到', act_corner: 1, scenes: ['HALL'], page: ActMainTagType.Welfare },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): MonthData => {
      const month = monthOf(player);
      const now = currentDate();
      const lastDay = new Date(now.getFullYear(), now.getMonth() + 1, 0).getDate();
      const days = Array.from({ length: lastDay }, (_, index) => index + 1);

      return {
        days: month.signed.length,
        day_award: days.map(
          (day): MonthEntry => ({ number: day, status: dayState(month, day), prop: [rewardFor(day)] }),
        ),
        add_award: STEP_REWARDS.map(
          (step): MonthEntry => ({
            number: step.days,
            status: stepState(month, step.days),
            prop: [step.prop],
          }),
        ),
        retroactive_days: month.makeUps,
        times_type: Multiplier.ADVERT,
        ad_times: AD_MULTIPLIER,
        r_type: MakeUp.ITEM,
        retroactive_award: [MAKE_UP_COST],
      };
    },
    claimable: (player) => {
      const month = monthOf(player);
      const openSteps = STEP_REWARDS.filter(({ days }) => stepState(month, days) === ClaimState.CLAIMABLE).length;
      const isTodayOpen = dayState(month, currentDate().getDate()) === DayState.TODAY;
      return openSteps + Number(isTodayOpen);
    },
    claim: (hall, player, { month_sign_type, month_sign_number: number = 0, advert = 0 }) => {
      const giveReward = (prop: Prop) => addAndShowItems(hall, player, advert ? multiplied(prop) : [prop]);
      if (month_sign_type === RecordType.STEP) {
        const stepReward = claimStep(monthOf(player), number);
        if (!stepReward) return refuse(ActivityError.NOTHING_TO_CLAIM);
        giveReward(stepReward);
        return {};
      }

      const error = signInFor(hall, player, number);
      if (error) return refuse(error);

      giveReward(rewardFor(number));

      return {};
    },
  },
};
