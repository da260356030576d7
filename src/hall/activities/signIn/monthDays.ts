import type { Prop } from '../../../core/wire/Prop.ts';

export const DayState = { LATER: 0, TODAY: 1, MAKE_UP: 2, SIGNED: 3, NO_MAKE_UP: 4, MISSED: -1 } as const;
export const StepState = { LOCKED: 0, OPEN: 1, CLAIMED: 2 } as const;

export interface MonthEntry {
  /** The day of the month, or how many signed days it needs. */
  number: number;
  status: number;
  prop?: Prop[];
}

export interface MonthData {
  /** Signed so far. */
  days: number;
  day_award?: MonthEntry[];
  /** For days signed in all. */
  add_award?: MonthEntry[];
  /** Missed days that can still be made up. */
  retroactive_days: number;
  /** What multiplies a claim: 0 nothing, 1 an advertisement, 2 a share. */
  times_type: number;
  ad_times: number;
  /** What a missed day costs: 0 an advertisement, 1 an item, 2 a share. */
  r_type: number;
  retroactive_award?: Prop[];
}

/** The server may leave out a status of 0. */
const rising = (entries: readonly MonthEntry[] = []) =>
  entries.map(({ status = 0, ...entry }) => ({ ...entry, status })).sort((one, other) => one.number - other.number);

/** Once no day can be made up any more, missed ones are lost. */
export function daysOf({ day_award, retroactive_days }: MonthData): MonthEntry[] {
  const isLost = ({ status }: MonthEntry) =>
    !retroactive_days && (status === DayState.MAKE_UP || status === DayState.NO_MAKE_UP);
  return rising(day_award).map((day) => (isLost(day) ? { ...day, status: DayState.MISSED } : day));
}

export const stepsOf = ({ add_award }: MonthData): MonthEntry[] => rising(add_award);

/** How far the bar is filled: all its steps are equally long, however many days they need. */
export function progressOf(days: number, steps: readonly MonthEntry[]): number {
  const needs = [0, ...steps.map(({ number }) => number)];
  const next = needs.findIndex((need) => days < need);
  if (next < 0) return 1;
  const from = needs[next - 1] ?? 0;
  return (next - 1 + (days - from) / (needs[next]! - from)) / steps.length;
}

/** How much can be had without making up a day. */
export const waitingIn = ({ day_award = [], add_award = [] }: MonthData): number =>
  day_award.filter(({ status }) => status === DayState.TODAY).length +
  add_award.filter(({ status }) => status === StepState.OPEN).length;

export const hasRewards = (data: MonthData): boolean =>
  waitingIn(data) > 0 || daysOf(data).some(({ status }) => status === DayState.MAKE_UP);

/** The server's day, which may differ from that of the player's calendar: the last one that can be signed. */
export const todayOf = (days: readonly MonthEntry[]): number =>
  Math.max(1, ...days.flatMap(({ number, status }) => (status === DayState.LATER ? [] : [number])));
