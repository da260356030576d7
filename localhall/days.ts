import { own, type Player, seconds } from './Players.ts';

/** In seconds, as all times here. */
export const DAY = 24 * 3600;

/** The number of the day, which begins at midnight here, as for the client. */
export const dayOf = (time: number): number =>
  Math.floor((time - 60 * new Date(1000 * time).getTimezoneOffset()) / DAY);
export const today = (): number => dayOf(seconds());
/** When today ends. */
export const midnight = (): number => {
  const next = new Date(1000 * seconds());
  return next.setHours(24, 0, 0, 0) / 1000;
};

/** The number of the period in which a day lies, for what begins anew with the next one. */
export type PeriodOf = (day: number) => number;
export const everyDay: PeriodOf = (day) => day;
/** The number of a day's week, which begins on Monday: day 0 was a Thursday. */
export const weekOf: PeriodOf = (day) => Math.floor((day + 3) / 7);
/** The number of a day's month, from January 1970. */
export function monthOf(day: number): number {
  const date = new Date(1000 * DAY * day);
  return 12 * (date.getUTCFullYear() - 1970) + date.getUTCMonth();
}
/** Whether that day lies in an earlier period; what has none lasts. */
export const isOver = (day: number, periodOf?: PeriodOf): boolean => !!periodOf && periodOf(day) !== periodOf(today());
/** When this week ends. */
export const weekEnd = (): number => {
  const end = new Date(1000 * seconds());
  return end.setHours(24 * (7 - ((end.getDay() + 6) % 7)), 0, 0, 0) / 1000;
};

/** As `own`, for data of which a part begins anew each day; `lasting` holds the rest. */
export function ownToday<Daily extends object, Lasting extends object = object>(
  player: Player,
  family: string,
  fresh: () => Daily,
  lasting?: Lasting,
): Daily & Lasting {
  const kept = own(player, family, () => ({ day: 0, ...lasting }));
  if (kept.day !== today()) Object.assign(kept, { day: today() }, fresh());
  return kept as unknown as Daily & Lasting;
}
