import { type Player, playerData, seconds } from './Players.ts';

/** The length of a day, in seconds. The functions below calculate days, weeks and months in the server's time zone. */
export const DAY = 24 * 3600;

/** Returns the number of the day that contains this time. Days begin at local midnight. */
export const dayOf = (time: number): number =>
  Math.floor((time - 60 * new Date(1000 * time).getTimezoneOffset()) / DAY);
export const today = (): number => dayOf(seconds());
/** When today ends, as a timestamp in seconds. */
export const midnight = (): number => new Date(1000 * seconds()).setHours(24, 0, 0, 0) / 1000;

/** Returns the number of the period that contains a day. Progress is reset when that number changes. */
export type PeriodOf = (day: number) => number;
export const everyDay: PeriodOf = (day) => day;
/** The number of a day's week. Weeks begin on Monday; day 0 was a Thursday. */
export const weekOf: PeriodOf = (day) => Math.floor((day + 3) / 7);
/** The number of a day's month, counted from January 1970. */
export function monthOf(day: number): number {
  const date = new Date(1000 * DAY * day);
  return 12 * (date.getUTCFullYear() - 1970) + date.getUTCMonth();
}
/** True if the day belongs to an earlier period. Always false without `periodOf`. */
export const isPeriodOver = (day: number, periodOf?: PeriodOf): boolean =>
  !!periodOf && periodOf(day) !== periodOf(today());
/** When this week ends, as a timestamp in seconds. */
export function weekEnd(): number {
  const now = new Date(1000 * seconds());
  const daysSinceMonday = (now.getDay() + 6) % 7;
  const daysLeft = 7 - daysSinceMonday;
  return now.setHours(24 * daysLeft, 0, 0, 0) / 1000;
}

/** An object with named fields. It can't be a list, because the current day or month is stored next to the fields. */
type Fields = object & { length?: never };

/**
 * Returns a player's data for a feature, which is partly reset every day. `lasting` contains the initial values of the
 * fields that aren't reset.
 */
export function dailyPlayerData<Daily extends Fields, Lasting extends object = object>(
  player: Player,
  feature: string,
  createDaily: () => Daily,
  lasting?: Lasting,
): Daily & Lasting {
  const data = playerData(player, feature, () => ({ day: 0, ...lasting }));
  const isNewDay = data.day !== today();
  if (isNewDay) Object.assign(data, { day: today() }, createDaily());
  // The daily fields are there, because the first call already counts as a new day.
  return data as unknown as Daily & Lasting;
}

/**
 * Returns a player's data for an activity that starts over every month. `settle` is called with the data of a month that
 * has ended.
 */
export function monthlyPlayerData<Monthly extends Fields>(
  player: Player,
  feature: string,
  create: () => Monthly,
  settle?: (ended: Monthly) => void,
): Monthly {
  const data = playerData<Monthly & { month?: number }>(player, feature, create);
  const month = monthOf(today());
  // Data saved by older versions has no month.
  data.month ??= month;
  if (data.month === month) return data;

  const ended = { ...data };
  Object.assign(data, create(), { month });
  settle?.(ended);

  return data;
}
