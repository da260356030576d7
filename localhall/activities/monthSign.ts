import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { DayState, StepState } from '../../src/hall/activities/signIn/monthDays.ts';
import { RecordType } from '../../src/hall/activities/signIn/sevenDays.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems, type Prop, takeItems } from '../handlers/bagItems.ts';
import { COINS, CRYSTALS, DIAMONDS, DOUBLE_CARD, MEGAPHONE } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { multiplyProps } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { PlayerError } from '../tables/playerErrors.ts';

const { ActTypeMonthSign: act_type } = ActiveType;
const MAX_MAKE_UPS = 3;
const MAKE_UP_COST: Prop = { prop_id: COINS, prop_num: 500 };
/** The multiplier for claiming with an advertisement. */
const AD_MULTIPLIER = 2;

/** Rewards by weekday, from Sunday on. */
const WEEKDAY_REWARDS: Prop[] = [
  { prop_id: DIAMONDS, prop_num: 5 },
  { prop_id: COINS, prop_num: 1000 },
  { prop_id: DOUBLE_CARD, prop_num: 1 },
  { prop_id: COINS, prop_num: 2000 },
  { prop_id: CRYSTALS, prop_num: 50 },
  { prop_id: COINS, prop_num: 3000 },
  { prop_id: MEGAPHONE, prop_num: 1 },
];
const STEP_REWARDS: [days: number, prop: Prop][] = [
  [3, { prop_id: COINS, prop_num: 5000 }],
  [7, { prop_id: DOUBLE_CARD, prop_num: 3 }],
  [14, { prop_id: COINS, prop_num: 20000 }],
  [21, { prop_id: DIAMONDS, prop_num: 50 }],
  [28, { prop_id: 20002, prop_num: 1 }],
];

interface Month {
  /** Year and month. All progress is reset when a new month begins. */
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
  if (day >= today) return day === today ? DayState.TODAY : DayState.LATER;
  return makeUps > 0 ? DayState.MAKE_UP : DayState.NO_MAKE_UP;
}

function rewardFor(day: number): Prop {
  const now = currentDate();
  return WEEKDAY_REWARDS[new Date(now.getFullYear(), now.getMonth(), day).getDay()]!;
}

const stepState = ({ signed, steps }: Month, days: number) =>
  steps.includes(days) ? StepState.CLAIMED : signed.length >= days ? StepState.OPEN : StepState.LOCKED;

export const activities: LocalActivity[] = [
  { act_id: 1055, act_type, act_name: '每月签到', act_corner: 1, scenes: [5], page: ActMainTagType.Welfare },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player) => {
      const month = monthOf(player);
      const now = currentDate();
      const length = new Date(now.getFullYear(), now.getMonth() + 1, 0).getDate();
      const day_award = Array.from({ length }, (_, index) => {
        const number = index + 1;
        return { number, status: dayState(month, number), prop: [rewardFor(number)] };
      });
      const add_award = STEP_REWARDS.map(([number, prop]) => ({
        number,
        status: stepState(month, number),
        prop: [prop],
      }));
      const offers = { times_type: 1, ad_times: AD_MULTIPLIER, r_type: 1, retroactive_award: [MAKE_UP_COST] };
      return { days: month.signed.length, day_award, add_award, retroactive_days: month.makeUps, ...offers };
    },
    claimable: (player) => {
      const month = monthOf(player);
      const steps = STEP_REWARDS.filter(([days]) => stepState(month, days) === StepState.OPEN).length;
      return steps + Number(dayState(month, currentDate().getDate()) === DayState.TODAY);
    },
    claim: (hall, player, { month_sign_type, month_sign_number: number = 0, advert = 0 }) => {
      const month = monthOf(player);
      const giveReward = (prop: Prop) =>
        addAndShowItems(hall, player, multiplyProps([prop], advert ? AD_MULTIPLIER : 1));
      if (month_sign_type === RecordType.STEP) {
        const step = STEP_REWARDS.find(([days]) => days === number);
        if (!step || stepState(month, number) !== StepState.OPEN) return refuse(ActivityError.NOTHING_TO_CLAIM);
        month.steps.push(number);
        giveReward(step[1]);
        return {};
      }
      const state = number > 0 ? dayState(month, number) : DayState.LATER;
      if (state !== DayState.TODAY && state !== DayState.MAKE_UP) return refuse(ActivityError.NOTHING_TO_CLAIM);
      if (state === DayState.MAKE_UP) {
        if (!takeItems(hall, player, [MAKE_UP_COST])) return refuse(PlayerError.NOT_ENOUGH);
        month.makeUps--;
      }
      month.signed.push(number);
      giveReward(rewardFor(number));
      return {};
    },
  },
};
