import dayjs from 'dayjs';
import 'dayjs/locale/zh-cn.js';
import { clock } from '../../engine/clock.ts';
import { serverTime } from './serverTime.ts';
import { session } from './session.ts';

const DAY_MS = 86_400_000;
/** Durations in seconds. */
const MINUTE = 60;
const HOUR = 3600;
const DAY = 86_400;

const twoDigits = (n: number): string => String(n).padStart(2, '0');

/** Days since 1970 in UTC. */
export function getDay(ms: number): number {
  return Math.floor(ms / DAY_MS);
}

/** Returns the number of the week, counted from 1970. Weeks begin on Friday, 0:00 UTC. */
export function getWeek(ms: number): number {
  return Math.ceil(getDay(ms) / 7);
}

/** The next midnight in the player's time zone, by the server's clock. */
export function nextMidnight(): number {
  const now = new Date(serverTime.now());
  const midnight = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1);
  return midnight.getTime();
}

/** Whether two times are on the same day in the player's time zone. */
export function isSameDay(a: number, b: number): boolean {
  return new Date(a).toDateString() === new Date(b).toDateString();
}

/** Whether two times are in the same week, as `getWeek` counts them. */
export function isSameWeek(a: number, b: number): boolean {
  return getWeek(a) === getWeek(b);
}

/** Returns the day of the week: Monday is 1, Sunday 7. */
export function getDayxOfWeek(ms: number): number {
  return new Date(ms).getDay() || 7;
}

/**
 * Returns the week of the month, counted from 1. Week 1 begins on a Monday between the 3rd and the 9th. Earlier days
 * belong to the last week of the previous month; for these, the result is below 1.
 */
export function getWeekFromDate(date: Date): number {
  // The day of the month on which the Saturday of the same week falls.
  const saturday = date.getDate() + 6 - getDayxOfWeek(date.getTime());
  return Math.ceil(saturday / 7) - 1;
}

/**
 * Returns the week of the month for a date in the current month. If the date belongs to the last week of the previous
 * month, returns the number of that week.
 */
export function getWeekStr(dateText: string): number {
  const week = getWeekFromDate(new Date(parseDate(dateText)));
  if (week > 0) return week;

  const now = new Date(clock.now());
  // Day 0 of a month is the last day of the previous one.
  const endOfLastMonth = new Date(now.getFullYear(), now.getMonth(), 0);
  return getWeekFromDate(endOfLastMonth);
}

export function getTimeHour(ms: number): number {
  return new Date(ms).getHours();
}

/**
 * Whether something with these opening hours is open now. The hours may extend past midnight, and equal hours mean all
 * day.
 */
export function inHours(hours: readonly (number | null | undefined)[] | null | undefined): boolean {
  const [start, end] = hours ?? [];
  if (start == null || end == null) return false;
  if (start === end) return true;

  const isTestEnvironment = session.environment() < 2;
  const hour = getTimeHour(isTestEnvironment ? clock.now() : serverTime.now());

  if (start < end) return start <= hour && hour < end;

  // The hours extend past midnight.
  return start <= hour || hour < end;
}

/** The letters of a pattern for `formatDate`, except those for the year, and the numbers that replace them. */
const DATE_PARTS: [RegExp, (date: Date) => number][] = [
  [/M+/, (date) => date.getMonth() + 1],
  [/d+/, (date) => date.getDate()],
  [/h+/, (date) => date.getHours()],
  [/m+/, (date) => date.getMinutes()],
  [/s+/, (date) => date.getSeconds()],
  [/q+/, (date) => Math.floor(date.getMonth() / 3) + 1],
  [/S/, (date) => date.getMilliseconds()],
];

/**
 * Formats a date with a pattern such as "yyyy-MM-dd hh:mm:ss". Only the first run of each letter is replaced, and a
 * single letter isn't padded.
 */
export function formatDate(pattern: string, ms: number): string {
  const date = new Date(ms);

  // Each letter of the year stands for one digit: "yy" is replaced by 24 in 2024.
  let text = pattern.replace(/y+/, (letters) => String(date.getFullYear()).slice(-letters.length));

  for (const [lettersPattern, numberOf] of DATE_PARTS) {
    const number = numberOf(date);
    text = text.replace(lettersPattern, (letters) => (letters.length > 1 ? twoDigits(number) : String(number)));
  }

  return text;
}

/** Formats a date with a pattern such as "YYYY-MM-DD HH:mm:ss". */
export function formatDateNew(pattern: string, ms: number): string {
  return dayjs(ms).locale('zh-cn').format(pattern);
}

/** Returns the time in milliseconds. A text without a time zone is read as local time. */
export function parseDate(text: string): number {
  return dayjs(text).valueOf();
}

export function formatDateDay(ms: number): string {
  return formatDate('yyyyMMdd', ms);
}

export function formatDateDay_obj(ms: number): { y: number; m: string; d: string } {
  return { y: new Date(ms).getFullYear(), m: formatDate('MM', ms), d: formatDate('dd', ms) };
}

export function getDateString(ms = clock.now()): string {
  return formatDate('yyyy/M/d', ms);
}

/** Formats minutes and seconds: 125 becomes 02:05. */
export function fortmatSecond(seconds: number): string {
  const minutes = Math.floor(seconds / MINUTE);
  const remainingSeconds = Math.floor(seconds % MINUTE);
  return `${twoDigits(minutes)}:${twoDigits(remainingSeconds)}`;
}

/** Returns a number with at least two digits, as in a clock. */
export function formatTime(n: number): string {
  return twoDigits(n);
}

/** Splits a duration into days, hours, minutes and seconds: as numbers in `d` to `s`, with two digits in `dd` to `ss`. */
export function formatTime_obj(seconds: number) {
  const d = Math.floor(seconds / DAY);
  const h = Math.floor((seconds % DAY) / HOUR);
  const m = Math.floor((seconds % HOUR) / MINUTE);
  const s = Math.floor(seconds % MINUTE);
  return { d, h, m, s, dd: twoDigits(d), hh: twoDigits(h), mm: twoDigits(m), ss: twoDigits(s) };
}

/** Hours, minutes and seconds as text, without those that are 0. */
export function timeDuration(seconds: number): string {
  const { d, h, m, s } = formatTime_obj(seconds);
  return joinParts([d * 24 + h, '小时'], [m, '分'], [s, '秒']);
}

/** Days, hours and minutes as text, without those that are 0. */
export function timeDurationDay(seconds: number): string {
  const { d, h, m } = formatTime_obj(seconds);
  return joinParts([d, '天'], [h, '小时'], [m, '分']);
}

/** Joins numbers with their units, leaving out those that are 0. */
function joinParts(...parts: [number, string][]): string {
  return parts.map(([number, unit]) => (number ? number + unit : '')).join('');
}
