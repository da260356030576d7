/*
 * Checks how start times are derived from a tournament's schedule, how they are displayed, and
 * when enrolment opens. Each case sets a virtual clock through `makeRecord` and then calls the
 * schedule functions, which read the current time from it, so no case depends on the real date.
 */
import { expect, test } from 'vitest';
import type { MatchRecord, Schedule } from '../../core/wire/matchTypes.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import {
  GetMatchStartCountDown,
  GetMatchStartTime,
  getNextStartTime,
  getTodayStartTimeStamp,
  isMatchRegularCanEnroll,
} from './schedule.ts';

/**
 * Text with a time but no offset is parsed as local time, which the schedule functions use as
 * well, so the expectations hold in any time zone.
 */
const timeOf = (text: string) => new Date(text).getTime();

/**
 * Also replaces the global clock, so it must run before the function under test. The record holds
 * only the template, and the cast hides that its other fields are missing.
 */
function makeRecord(now: string, cron_conf?: Schedule): MatchRecord {
  setClock(new VirtualClock(timeOf(now)));
  return { match_template_conf: { template: { max: 8, cron_conf } } } as MatchRecord;
}

/**
 * Times are written as hours times 100 plus minutes. Longer values such as 202601052030 also work,
 * because only the last four digits count: 20:30.
 */
const noon = [1200];

// Each row holds the name, the current time, the schedule and the expected start, with 0 for none.
// Schedules without a `type` are treated as lists of dates.
test.each<[string, string, Schedule | undefined, string | 0]>([
  ['a tournament without a schedule has no next start', '2026-01-05T10:00', undefined, 0],
  [
    'finds the next start of a tournament later on the same day',
    '2026-01-05T12:00',
    { date: ['20260105'], apply_end: [1200, 202601052030] },
    '2026-01-05T20:30',
  ],
  [
    'finds the next start of a tournament on the next listed date after today’s last start',
    '2026-01-05T21:00',
    { date: ['20260105', '20260106'], apply_end: noon },
    '2026-01-06T12:00',
  ],
  [
    'a tournament has no next start after the last start on its last listed date',
    '2026-01-05T21:00',
    { date: ['20260105'], apply_end: noon },
    0,
  ],
  [
    'a tournament has no next start if today isn’t one of its listed dates, even if a later date is listed',
    '2026-01-05T10:00',
    { date: ['20260106'], apply_end: noon },
    0,
  ],
  [
    'a tournament with an unknown type of schedule has no next start',
    '2026-01-05T10:00',
    { type: 2, date: ['20260105'], apply_end: noon },
    0,
  ],
  [
    'a daily tournament starts again on the next day',
    '2026-01-05T12:00',
    { type: 1, apply_end: noon },
    '2026-01-06T12:00',
  ],
  // The next two tournaments start close to midnight, when the date in UTC can differ from the local date.
  [
    'finds the start of a tournament shortly after midnight',
    '2026-01-05T00:10',
    { type: 1, day: [5], apply_end: [30] },
    '2026-01-05T00:30',
  ],
  [
    'finds the start of a tournament shortly before midnight',
    '2026-01-05T23:10',
    { type: 1, day: [5], apply_end: [2330] },
    '2026-01-05T23:30',
  ],
  [
    'a daily tournament doesn’t start on a day that its schedule excludes',
    '2026-01-05T10:00',
    { type: 1, except: [20260105], apply_end: noon },
    '2026-01-06T12:00',
  ],
  [
    'finds the next start of a tournament in a later month',
    '2026-01-05T10:00',
    { type: 1, month: [3], day: [2], apply_end: noon },
    '2026-03-02T12:00',
  ],
  [
    'a tournament scheduled for February 30 of this year has no next start',
    '2026-01-05T10:00',
    { type: 1, year: [2026], month: [2], day: [30] },
    0,
  ],
  [
    'a tournament scheduled for February 30 of every year has no next start',
    '2026-01-05T10:00',
    { type: 1, month: [2], day: [30], apply_end: noon },
    0,
  ],
])('%s', (_, now, schedule, expected) => {
  const record = makeRecord(now, schedule);
  // An expected 0 is passed through as it is, and only text is converted to a timestamp.
  expect(getNextStartTime(record)).toBe(expected && timeOf(expected));
  expect(GetMatchStartCountDown(record)).toEqual(expected ? [timeOf(now), timeOf(expected)] : []);
});

test.each<[string, number, string]>([
  ['2026-01-05T07:00', 2000, '20:00'],
  // This start is less than a day away, but tomorrow, so its date is shown, too.
  ['2026-01-05T09:00', 700, '01月06日 07:00'],
])(
  'at %s, the next start of a tournament that begins daily at %i (hours and minutes) is displayed as "%s"',
  (now, time, text) => {
    // The date is left out up to the coming midnight: 20:00 on January 5 is before it, while 07:00
    // on January 6 is after it.
    expect(GetMatchStartTime(makeRecord(now, { type: 1, apply_end: [time] }))).toBe(text);
    // Relies on the clock that `makeRecord` has just set.
    expect(getTodayStartTimeStamp()).toBe(timeOf('2026-01-05T00:00'));
  },
);

test('enrolment in a tournament opens the configured number of seconds before its start', () => {
  const schedule: Schedule = { date: ['20260105'], apply_end: noon, apply: 3600 };
  // 3600 seconds before noon is 11:00. At 10:59 the start is still 61 minutes away; at 11:00 it is
  // exactly 60, and the limit itself counts as open.
  expect(isMatchRegularCanEnroll(makeRecord('2026-01-05T10:59', schedule))).toBe(false);
  expect(isMatchRegularCanEnroll(makeRecord('2026-01-05T11:00', schedule))).toBe(true);
});
