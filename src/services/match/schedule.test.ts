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

const timeOf = (text: string) => new Date(text).getTime();

function makeRecord(now: string, cron_conf?: Schedule): MatchRecord {
  setClock(new VirtualClock(timeOf(now)));
  return { match_template_conf: { template: { max: 8, cron_conf } } } as MatchRecord;
}

const noon = [1200];

test.each<[string, string, Schedule | undefined, string | 0]>([
  ['a tournament without a schedule has no next start', '2026-01-05T10:00', undefined, 0],
  [
    'the next start is later on the same day',
    '2026-01-05T12:00',
    { date: ['20260105'], apply_end: [1200, 202601052030] },
    '2026-01-05T20:30',
  ],
  [
    'after the last start of a day, the next one is on the next listed date',
    '2026-01-05T21:00',
    { date: ['20260105', '20260106'], apply_end: noon },
    '2026-01-06T12:00',
  ],
  [
    'after the last start on the last listed date, there is no next start',
    '2026-01-05T21:00',
    { date: ['20260105'], apply_end: noon },
    0,
  ],
  [
    'there is no next start if only other dates than today are listed',
    '2026-01-05T10:00',
    { date: ['20260106'], apply_end: noon },
    0,
  ],
  [
    'a schedule of an unknown type has no next start',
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
  // Depending on the time zone in which the test runs, UTC still has the previous day here, or already the next one.
  [
    'finds a start early on its day in every time zone',
    '2026-01-05T00:10',
    { type: 1, day: [5], apply_end: [30] },
    '2026-01-05T00:30',
  ],
  [
    'finds a start late on its day in every time zone',
    '2026-01-05T23:10',
    { type: 1, day: [5], apply_end: [2330] },
    '2026-01-05T23:30',
  ],
  [
    'an excluded day is skipped',
    '2026-01-05T10:00',
    { type: 1, except: [20260105], apply_end: noon },
    '2026-01-06T12:00',
  ],
  [
    'finds a start in a later month',
    '2026-01-05T10:00',
    { type: 1, month: [3], day: [2], apply_end: noon },
    '2026-03-02T12:00',
  ],
  [
    'there is no next start if the day doesn’t exist in the remaining year',
    '2026-01-05T10:00',
    { type: 1, year: [2026], month: [2], day: [30] },
    0,
  ],
  [
    'there is no next start if the day doesn’t exist at all',
    '2026-01-05T10:00',
    { type: 1, month: [2], day: [30], apply_end: noon },
    0,
  ],
])('%s', (_, now, schedule, expected) => {
  const record = makeRecord(now, schedule);
  expect(getNextStartTime(record)).toBe(expected && timeOf(expected));
  expect(GetMatchStartCountDown(record)).toEqual(expected ? [timeOf(now), timeOf(expected)] : []);
});

test.each<[string, number, string]>([
  ['2026-01-05T07:00', 2000, '20:00'],
  // Less than a day away, but tomorrow.
  ['2026-01-05T09:00', 700, '01月06日 07:00'],
])('at %s, a start at %i is displayed as "%s"', (now, time, text) => {
  expect(GetMatchStartTime(makeRecord(now, { type: 1, apply_end: [time] }))).toBe(text);
  expect(getTodayStartTimeStamp()).toBe(timeOf('2026-01-05T00:00'));
});

test('players can enrol in a tournament the configured number of seconds before its start', () => {
  const schedule: Schedule = { date: ['20260105'], apply_end: noon, apply: 3600 };
  expect(isMatchRegularCanEnroll(makeRecord('2026-01-05T10:59', schedule))).toBe(false);
  expect(isMatchRegularCanEnroll(makeRecord('2026-01-05T11:00', schedule))).toBe(true);
});
