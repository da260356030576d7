/*
 * Checks the rules behind the sign-in windows as plain functions, without opening a window: the
 * monthly calendar, the seven-day records, the time slots and the digits of the VIP sign-in. Small
 * builders and fixtures imitate the server's data, and several tests vary a single field by
 * spreading a fixture.
 */
import { expect, test } from 'vitest';
import { barProgress, currentDay, DayState, daysOf, hasRewards, type MonthData } from './monthDays.ts';
import { dayRecords, dayStateOf, multiplierOffer, type SevenDaysData, stepRecords } from './sevenDays.ts';
import { slotState, type TimeLoginData } from './timeSlots.ts';
import { dayNumber, digitsOf } from './vipDigits.ts';

const { LATER, TODAY, MAKE_UP, SIGNED, NO_MAKE_UP, MISSED } = DayState;
/**
 * Takes the statuses with the latest day first: `month(0, TODAY, SIGNED)` makes day 2 today's and
 * day 1 signed. The expected lists start with day 1, so the cases also check that `daysOf` sorts.
 */
const month = (retroactive_days: number, ...states: number[]): MonthData => ({
  days: 0,
  day_award: states.map((status, at) => ({ number: states.length - at, status })),
  retroactive_days,
  times_type: 0,
  ad_times: 1,
  r_type: 0,
});

test.each([
  [
    'monthly sign-in: missed days are lost if none can be made up any more',
    month(0, LATER, MAKE_UP, NO_MAKE_UP, SIGNED),
    [SIGNED, MISSED, MISSED, LATER],
    false,
  ],
  [
    'monthly sign-in: missed days stay open while they can be made up',
    month(2, LATER, MAKE_UP, SIGNED),
    [SIGNED, MAKE_UP, LATER],
    true,
  ],
  ['monthly sign-in: the reward of the current day can be claimed', month(0, TODAY, SIGNED), [SIGNED, TODAY], true],
])('%s', (_, data, states, expectsRewards) => {
  expect(daysOf(data).map(({ status }) => status)).toEqual(states);
  expect(hasRewards(data)).toBe(expectsRewards);
});

test('monthly sign-in: future days aren’t mistaken for today if the server sends them without a status', () => {
  // The cast is needed because days 2 and 3 lack the `status` that the type requires.
  const day_award = [{ number: 1, status: SIGNED }, { number: 2 }, { number: 3 }] as MonthData['day_award'];
  expect(currentDay(daysOf({ ...month(0), day_award }))).toBe(1);
});

// The four steps divide the bar into equal quarters, whatever the days between them. Day 8 is
// halfway from 6 to 10, which gives 1.5 quarters, and 31 days don't fill the bar beyond 1.
test.each([
  [0, 0],
  [3, 0.5 / 4],
  [6, 1 / 4],
  [8, 1.5 / 4],
  [27, 3.75 / 4],
  [28, 1],
  [31, 1],
])('monthly sign-in: after %i signed days, the bar with the extra rewards is filled to %f', (days, ratio) => {
  const steps = [6, 10, 24, 28].map((number) => ({ number, status: 0 }));
  expect(barProgress(days, steps)).toBeCloseTo(ratio);
});

const gift = (general_receiving_status: number, shop_id = 1, double_claim_status = 1) => ({
  shop_id,
  general_receiving_status,
  double_claim_status,
});
/**
 * Day 3 is the current one. The fifth gift has the id 99, which `rewards` lacks, so five gifts
 * give only four records.
 */
const week: SevenDaysData = {
  seven_day_gift_list: [gift(2), gift(3), gift(1), gift(0), gift(1, 99)],
  current_what_day: 3,
  countersign_type: 2,
  double_reward_type: 2,
  ordinary_double_rate: 2,
  accumulate_reward_list: [
    { days: 1, ...gift(1) },
    { days: 2, ...gift(1) },
  ],
  accumulate_sign_in_day: 1,
  accumulate_reward_double_type: 1,
  accumulate_reward_double_rate: 1,
  subscribe_type: 1,
};
const rewards = { 1: { reward_id: 1, reward_name: '金币', prop_ids: [2], prop_nums: [1] } };

test('seven-day sign-in: unknown rewards are left out, and missed days can be made up', () => {
  expect(dayRecords(week, rewards).map(dayStateOf)).toEqual(['claimed', 'makeUp', 'open', 'locked']);
  // 1 is `PayMethod.NONE`, so the same missed day 2 can no longer be made up.
  const strict = { ...week, countersign_type: 1 };
  expect(dayStateOf(dayRecords(strict, rewards)[1]!)).toBe('missed');
  // Both steps have the status 1, but only one day has been signed, so the step for two days stays
  // locked.
  expect(stepRecords(week, rewards).map(dayStateOf)).toEqual(['open', 'locked']);
});

test('seven-day sign-in: a reward can be multiplied only once', () => {
  const [day] = dayRecords(week, rewards);
  expect(multiplierOffer(day!)).toBe('ad');
  expect(multiplierOffer({ ...day!, state2: 2 })).toBeNull();
  // The step's method is `PayMethod.NONE`, which is tested before `state2`.
  expect(multiplierOffer(stepRecords(week, rewards)[0]!)).toBe('plain');
});

// Both ends of the slot count as open, so "late" begins one second after 14:00:00. A claimed id
// wins over any time.
test.each([
  ['11:59:59', [], 2, 'early'],
  ['12:00:00', [], 2, 'open'],
  ['14:00:00', [], 2, 'open'],
  ['14:00:01', [], 2, 'late'],
  ['14:00:01', [], 0, 'missed'],
  ['13:00:00', [7], 2, 'claimed'],
])(
  'at %s, the login reward for 12:00 to 14:00 (claimed rewards: %j, method for making up missed ones: %i) has the state "%s"',
  (time, receive_step, reissue_type, state) => {
    const slot = { id: 7, stime: '12:00', etime: '14:00', prop: [] };
    const data: TimeLoginData = {
      prize_list: [slot],
      today: 20260131,
      receive_step,
      reissue_type,
      times_type: 0,
      times_num: 1,
    };
    // A date and time without an offset is parsed as local time, just as `timestampOf` builds its
    // limits, so the result doesn't depend on the machine's time zone.
    expect(slotState(data, slot, new Date(`2026-01-31T${time}`).getTime())).toBe(state);
  },
);

test('VIP sign-in: an amount is split into its digits, with the units first, and a date becomes a number such as 20260105', () => {
  expect(digitsOf(1234)).toEqual([4, 3, 2, 1]);
  expect(digitsOf(0)).toEqual([0]);
  // Months count from 0 in `Date`, so 0 is January.
  expect(dayNumber(new Date(2026, 0, 5, 23, 59).getTime())).toBe(20260105);
});
