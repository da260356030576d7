/*
 * Drives the timers with a virtual clock, so that seconds pass at once and the runs are exact.
 * Before each test a new `TimeTick` is started on a new clock, and logged errors are collected in
 * `errors` instead of being written. `recordRun` notes a timer's name with its run number, which
 * makes both the order and the count of runs visible in `runs`.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { TimeTick } from './TimeTick.ts';

const originalWrite = log.write;
let time: VirtualClock;
let timers: TimeTick;
let stop: Stop;
let errors: unknown[][];
let runs: string[];
const recordRun = (name: string) => (run: number) => runs.push(`${name}${run}`);

beforeEach(() => {
  errors = [];
  runs = [];
  log.write = (_, parts) => errors.push(parts);
  // The clock has to be replaced before `wake`, which starts the shared interval on the current
  // one.
  time = setClock(new VirtualClock());
  timers = new TimeTick();
  stop = timers.wake();
});
afterEach(() => {
  stop();
  log.write = originalWrite;
});

test('a countdown runs the given number of times, and its key can’t be used again until it has ended', () => {
  expect(timers.Add({}, recordRun('a'), 1, 3, 'k')).toBe('k');
  time.advance(999);
  expect(runs).toEqual([]);
  expect(timers.Add({}, recordRun('b'), 0, 1, 'k')).toBe('k');
  expect(errors).toEqual([['key存在', 'k']]);
  time.advance(10_000);
  expect(runs).toEqual(['a1', 'a2', 'a3']);
  timers.Add({}, recordRun('c'), 0, 2, 'k');
  // With 0 seconds a timer is due at every check, so two checks of 50 ms give two runs.
  time.advance(100);
  expect(runs.slice(3)).toEqual(['c1', 'c2']);
});

test('timers with integer keys run before those with text keys, and automatic keys skip those in use', () => {
  timers.Add({}, recordRun('text'), 0, 1, 'a');
  timers.Add({}, recordRun('five'), 0, 1, 5);
  timers.Add({}, recordRun('one'), 0, 1, '1');
  // Key 0 is free; 1 is skipped because '1' names the same entry, so 2 follows.
  expect([timers.Add({}, recordRun('auto'), 0, 1), timers.Add({}, recordRun('auto'), 0, 1)]).toEqual([0, 2]);
  time.advance(50);
  expect(runs).toEqual(['auto1', 'one1', 'auto1', 'five1', 'text1']);
  // The counter only moves up: 0 and 2 have ended by now, but aren't given out again.
  expect(timers.Add({}, recordRun('auto'), 0, 1)).toBe(3);
});

test('a timer ends with its owner, or when it is removed', () => {
  const node = { isValid: true };
  timers.Add(node, recordRun('node'), 0, 1);
  timers.Add(null, recordRun('nobody'), 0, 1);
  timers.Add({}, recordRun('removed'), 0, 1, 'k');
  // The owner is looked at only when the timers are checked, so this is early enough to prevent
  // the first run.
  node.isValid = false;
  timers.Remove('k');
  timers.Remove('never used');
  time.advance(1000);
  timers.Add({}, recordRun('all'), 0, 1);
  timers.RemoveAll();
  time.advance(1000);
  expect(runs).toEqual([]);
});

test('a timer whose callback throws doesn’t affect the others', () => {
  const broken = (run: number) => {
    runs.push(`broken${run}`);
    throw new Error('broken');
  };

  timers.Add({}, broken, 0, 1, 'a');
  timers.Add({}, recordRun('b'), 0, 1, 'b');
  time.advance(50);
  // A run counts before its callback is called, so the failed one was the last of 1.
  expect(runs).toEqual(['broken1', 'b1']);
  time.advance(1000);
  expect(runs).toHaveLength(2);
  expect(errors).toHaveLength(1);
});

test('the last run of a countdown can start the next countdown under the same key', () => {
  const restart = () => {
    // The ending timer still holds its key during its last callback; without the removal, `Add`
    // would refuse the next one.
    timers.Remove('k');
    timers.Add({}, recordRun('next'), 1, 2, 'k');
  };

  timers.Add({}, restart, 1, 1, 'k');
  time.advance(5000);
  expect(runs).toEqual(['next1', 'next2']);
});
