import { serverTime } from '../../core/tools/serverTime.ts';
import { formatDateNew } from '../../core/tools/times.ts';
import { type Schedule, type Scheduled, ScheduleType } from '../../core/wire/matchTypes.ts';

/** The duration of a day, in milliseconds. */
const DAY_DURATION = 86_400_000;
/** The maximum number of days to search for the next start, because a schedule may not match any day at all. */
const DAYS_SEARCHED = 400;

/** Returns when today began in the player's time zone. */
export function getTodayStartTimeStamp(): number {
  return dayAfter(serverTime.now(), 0).getTime();
}

/** Returns when the tournament starts next, in milliseconds, or 0 if it doesn't. */
export function getNextStartTime(record: Scheduled): number {
  const schedule = record.match_template_conf.template.cron_conf;
  if (!schedule) return 0;

  const { type = ScheduleType.DATES } = schedule;
  const now = serverTime.now();
  if (type === ScheduleType.DATES) return nextStartOnListedDate(schedule, now);
  if (type === ScheduleType.CALENDAR) return nextStartByCalendar(schedule, now);
  return 0;
}

/** Returns the next start today, or else the first one on the next listed date. Returns 0 if today isn't listed. */
function nextStartOnListedDate({ date: dates = [], apply_end: times = [] }: Schedule, now: number): number {
  const today = new Date(now);
  const todayIndex = dates.findIndex((date) => Number(date) === dateNumberOf(today));
  if (todayIndex < 0) return 0;

  const startToday = startTimesOn(today, times).find((start) => start > now);
  if (startToday) return startToday;

  const nextDate = dates[todayIndex + 1];
  if (!nextDate) return 0;
  return startTimesOn(dateFromNumber(Number(nextDate)), times)[0] ?? 0;
}

/** Returns the next start on a day that fits the listed years, months and days, or 0 if there is none. */
function nextStartByCalendar(schedule: Schedule, now: number): number {
  const { year, month, day, except = [], apply_end: times = [] } = schedule;
  for (let daysAhead = 0; daysAhead < DAYS_SEARCHED; daysAhead++) {
    const date = dayAfter(now, daysAhead);
    if (except.includes(dateNumberOf(date))) continue;

    // The search ends at the first year in which the tournament isn't held.
    if (!isAllowed(year, date.getFullYear())) return 0;

    const isHeld = isAllowed(month, date.getMonth() + 1) && isAllowed(day, date.getDate());
    if (!isHeld) continue;

    const nextStart = startTimesOn(date, times).find((start) => start > now);
    if (nextStart) return nextStart;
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

function dateFromNumber(dateNumber: number): Date {
  const year = Math.floor(dateNumber / 10_000);
  const month = Math.floor(dateNumber / 100) % 100;
  const day = dateNumber % 100;
  return new Date(year, month - 1, day);
}

/** Returns the timestamps of these times on the date. The last four digits of a time are its hours and minutes. */
function startTimesOn(date: Date, times: number[]): number[] {
  return times.map((time) => {
    const hours = Math.floor(time / 100) % 100;
    const minutes = time % 100;
    return new Date(date).setHours(hours, minutes, 0, 0);
  });
}

/**
 * Returns the current time and the next start, or an empty list if there is none. Unused so far; for windows that count
 * down to the start themselves.
 */
export function GetMatchStartCountDown(record?: Scheduled | null): [now: number, start: number] | [] {
  const next = record ? getNextStartTime(record) : 0;
  return next ? [serverTime.now(), next] : [];
}

/** Returns the next start of the tournament as text, with its date unless it is today or at midnight. */
export function GetMatchStartTime(record: Scheduled): string {
  const nextStart = getNextStartTime(record);
  if (!nextStart) return '';
  const isToday = nextStart <= getTodayStartTimeStamp() + DAY_DURATION;
  return formatDateNew(isToday ? 'HH:mm' : 'MM月DD日 HH:mm', nextStart);
}

/** Whether a tournament that starts at set times is open for enrolment now. */
export function isMatchRegularCanEnroll(record: Scheduled): boolean {
  const { apply = 0 } = record.match_template_conf.template.cron_conf ?? {};
  return startsWithin(record, apply * 1000);
}

export function startsWithin(record: Scheduled, ms: number): boolean {
  const nextStart = getNextStartTime(record);
  return nextStart > 0 && serverTime.now() + ms >= nextStart;
}
