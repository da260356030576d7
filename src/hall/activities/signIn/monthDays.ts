import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { goalProgress } from '../base/goalProgress.ts';

export const DayState = { LATER: 0, TODAY: 1, MAKE_UP: 2, SIGNED: 3, NO_MAKE_UP: 4, MISSED: -1 } as const;
export const Multiplier = { NONE: 0, ADVERT: 1, SHARE: 2 } as const;
export const MakeUp = { ADVERT: 0, ITEM: 1, SHARE: 2 } as const;

export interface MonthEntry {
  /** The day of the month. For an extra reward, the number of days on which the player has to sign in. */
  number: number;
  status: number;
  prop?: Prop[];
}

export interface MonthData {
  /** On how many days of this month the player has signed in so far. */
  days: number;
  day_award?: MonthEntry[];
  /** The extra rewards for signing in on a certain number of days. */
  add_award?: MonthEntry[];
  /** How many missed days can still be made up. */
  retroactive_days: number;
  /** How the reward of a day can be multiplied. A value of `Multiplier`. */
  times_type: number;
  ad_times: number;
  /** How a missed day is paid for. A value of `MakeUp`. */
  r_type: number;
  retroactive_award?: Prop[];
}

/** Sorts the entries by number. The server may leave out a status of 0. */
const sortEntries = (entries: readonly MonthEntry[] = []) =>
  entries.map(({ status = 0, ...entry }) => ({ ...entry, status })).sort((a, b) => a.number - b.number);

/** Returns the days of the month. Missed days are lost once no day can be made up any more. */
export function daysOf({ day_award, retroactive_days }: MonthData): MonthEntry[] {
  const days = sortEntries(day_award);
  if (retroactive_days) return days;
  const isMissed = ({ status }: MonthEntry) => status === DayState.MAKE_UP || status === DayState.NO_MAKE_UP;
  return days.map((day) => (isMissed(day) ? { ...day, status: DayState.MISSED } : day));
}

export const stepsOf = ({ add_award }: MonthData) => sortEntries(add_award) as (MonthEntry & { status: ClaimState })[];

/**
 * Returns how far the bar with the extra rewards is filled, from 0 to 1. The rewards are evenly spaced on it, however
 * many days they require.
 */
export function barProgress(days: number, steps: readonly MonthEntry[]): number {
  if (!steps.length) return 1;
  const requiredDays = steps.map(({ number }) => number);
  return goalProgress(requiredDays, days) / steps.length;
}

/** Returns how many sign-in rewards of the month the player can claim without making up a missed day. */
export const countClaimable = ({ day_award = [], add_award = [] }: MonthData): number =>
  day_award.filter(({ status }) => status === DayState.TODAY).length +
  add_award.filter(({ status }) => status === ClaimState.CLAIMABLE).length;

export const hasRewards = (data: MonthData): boolean =>
  countClaimable(data) > 0 || daysOf(data).some(({ status }) => status === DayState.MAKE_UP);

/**
 * Returns the current day of the month: the last day that the server doesn't mark as `LATER`. The player's own calendar
 * may show another day.
 */
export function currentDay(days: readonly MonthEntry[]): number {
  const daysSoFar = days.filter(({ status }) => status !== DayState.LATER);
  return Math.max(1, ...daysSoFar.map(({ number }) => number));
}
