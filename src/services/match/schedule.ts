import { serverTime } from '../../core/tools/serverTime.ts';
import { formatDateNew } from '../../core/tools/times.ts';
import type { Schedule, Scheduled } from '../../core/wire/matchTypes.ts';

const DAY_DURATION = 86_400_000;
/** The maximum number of days to search, because a schedule may not match any day at all. */
const DAYS_SEARCHED = 400;

/** Returns when today began in the player's time zone. */
export function getTodayStartTimeStamp(): number {
  return dayAfter(serverTime.now(), 0).getTime();
}

/** Returns when the tournament starts next, or 0 if it doesn't. */
export function getNextStartTime(record: Scheduled): number {
  const schedule = record.match_template_conf.template.cron_conf;
  if (!schedule) return 0;
  const { type = 0 } = schedule;
  const now = serverTime.now();
  if (type === 0) return nextOfDates(schedule, now);
  return type === 1 ? nextByCalendar(schedule, now) : 0;
}

function nextOfDates({ date: dates = [], apply_end = [] }: Schedule, now: number): number {
  const today = dates.findIndex((date) => Number(date) === dateNumberOf(new Date(now)));
  if (today < 0) return 0;
  const next = dates[today + 1];
  const [firstStart] = next ? startTimesOn(dateFromNumber(Number(next)), apply_end) : [];
  return startTimesOn(new Date(now), apply_end).find((start) => start > now) ?? firstStart ?? 0;
}

function nextByCalendar(schedule: Schedule, now: number): number {
  const { year, month, day, except = [], apply_end = [] } = schedule;
  for (let daysAhead = 0; daysAhead < DAYS_SEARCHED; daysAhead++) {
    const date = dayAfter(now, daysAhead);
    if (except.includes(dateNumberOf(date))) continue;
    if (!isAllowed(year, date.getFullYear())) return 0;
    if (!isAllowed(month, date.getMonth() + 1) || !isAllowed(day, date.getDate())) continue;
    const next = startTimesOn(date, apply_end).find((start) => start > now);
    if (next) return next;
  }
  return 0;
}

const isAllowed = (allowedValues: number[] | undefined, value: number) =>
  !allowedValues?.length || allowedValues.includes(value);

function dayAfter(ms: number, days: number): Date {
  const date = new Date(ms);
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);
}

/** Returns the date as a number of eight digits, such as 20260105. */
const dateNumberOf = (date: Date) => date.getFullYear() * 10_000 + (date.getMonth() + 1) * 100 + date.getDate();

const dateFromNumber = (number: number) =>
  new Date(Math.floor(number / 10_000), (Math.floor(number / 100) % 100) - 1, number % 100);

function startTimesOn(date: Date, times: number[]): number[] {
  return times.map((time) => new Date(date).setHours(Math.floor((time % 10_000) / 100), time % 100, 0, 0));
}

/**
 * Returns the current time and the next start, or an empty list if there is none. Unused so far; for windows that count
 * down to the start themselves.
 */
export function GetMatchStartCountDown(record?: Scheduled | null): [now: number, start: number] | [] {
  const next = record ? getNextStartTime(record) : 0;
  return next ? [serverTime.now(), next] : [];
}

/** Returns the next start as text, with its date unless it is today. */
export function GetMatchStartTime(record: Scheduled): string {
  const next = getNextStartTime(record);
  if (!next) return '';
  return formatDateNew(next > getTodayStartTimeStamp() + DAY_DURATION ? 'MM月DD日 HH:mm' : 'HH:mm', next);
}

/** Whether enrolment is open. */
export function isMatchRegularCanEnroll(record: Scheduled): boolean {
  const { apply = 0 } = record.match_template_conf.template.cron_conf ?? {};
  return startsWithin(record, apply * 1000);
}

export function startsWithin(record: Scheduled, ms: number): boolean {
  const next = getNextStartTime(record);
  return next > 0 && serverTime.now() + ms >= next;
}
