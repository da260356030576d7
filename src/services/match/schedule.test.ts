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
  ['no schedule', '2026-01-05T10:00', undefined, 0],
  ['later today', '2026-01-05T12:00', { date: ['20260105'], apply_end: [1200, 202601052030] }, '2026-01-05T20:30'],
  ['the next date', '2026-01-05T21:00', { date: ['20260105', '20260106'], apply_end: noon }, '2026-01-06T12:00'],
  ['no date left', '2026-01-05T21:00', { date: ['20260105'], apply_end: noon }, 0],
  ['no date for today', '2026-01-05T10:00', { date: ['20260106'], apply_end: noon }, 0],
  ['an unknown type', '2026-01-05T10:00', { type: 2, date: ['20260105'], apply_end: noon }, 0],
  ['every day', '2026-01-05T12:00', { type: 1, apply_end: noon }, '2026-01-06T12:00'],
  // Depending on the time zone in which the test runs, UTC still has the previous day here, or already the next one.
  ['early on its day', '2026-01-05T00:10', { type: 1, day: [5], apply_end: [30] }, '2026-01-05T00:30'],
  ['late on its day', '2026-01-05T23:10', { type: 1, day: [5], apply_end: [2330] }, '2026-01-05T23:30'],
  ['an excluded day', '2026-01-05T10:00', { type: 1, except: [20260105], apply_end: noon }, '2026-01-06T12:00'],
  ['another month', '2026-01-05T10:00', { type: 1, month: [3], day: [2], apply_end: noon }, '2026-03-02T12:00'],
  ['no such day before the year ends', '2026-01-05T10:00', { type: 1, year: [2026], month: [2], day: [30] }, 0],
  ['no such day at all', '2026-01-05T10:00', { type: 1, month: [2], day: [30], apply_end: noon }, 0],
])('next start: %s', (_, now, schedule, expected) => {
  const record = makeRecord(now, schedule);
  expect(getNextStartTime(record)).toBe(expected && timeOf(expected));
  expect(GetMatchStartCountDown(record)).toEqual(expected ? [timeOf(now), timeOf(expected)] : []);
});

test.each<[string, number, string]>([
  ['2026-01-05T07:00', 2000, '20:00'],
  // Less than a day away, but tomorrow.
  ['2026-01-05T09:00', 700, '01月06日 07:00'],
])('at %s a start at %i is displayed as "%s"', (now, time, text) => {
  expect(GetMatchStartTime(makeRecord(now, { type: 1, apply_end: [time] }))).toBe(text);
  expect(getTodayStartTimeStamp()).toBe(timeOf('2026-01-05T00:00'));
});

test('enrolment opens the configured number of seconds before the start', () => {
  const schedule: Schedule = { date: ['20260105'], apply_end: noon, apply: 3600 };
  expect(isMatchRegularCanEnroll(makeRecord('2026-01-05T10:59', schedule))).toBe(false);
  expect(isMatchRegularCanEnroll(makeRecord('2026-01-05T11:00', schedule))).toBe(true);
});
