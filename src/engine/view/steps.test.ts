import { beforeEach, expect, test, vi } from 'vitest';
import { runSoon, runWaitingSteps } from './steps.ts';

/** The time that `performance.now` returns, in milliseconds. */
let time = 0;
beforeEach(() => {
  vi.spyOn(performance, 'now').mockImplementation(() => time);
  runWaitingSteps();
});

test('steps that wait together are spread over several frames, and a failed one doesn’t stop the others', async () => {
  const results = [1, 2, 3, 4, 5].map((step) =>
    runSoon(() => {
      time += 5;
      if (step === 2) throw new Error('broken picture');
      return step;
    }),
  );
  const outcomes = Promise.allSettled(results);

  /** Runs a frame that comes this many milliseconds after the last one. Returns how long its steps have taken. */
  const runFrame = (delay: number) => {
    time += delay;
    const start = time;
    runWaitingSteps();
    return time - start;
  };

  expect([runFrame(16), runFrame(16), runFrame(16), runFrame(16)]).toEqual([10, 10, 5, 0]);
  expect((await outcomes).map(({ status }) => status === 'fulfilled')).toEqual([true, false, true, true, true]);
});

test('a frame after a long pause doesn’t run all waiting steps', () => {
  let stepCount = 0;
  for (let step = 0; step < 100; step++) {
    void runSoon(() => {
      time += 10;
      stepCount++;
    });
  }

  time += 5000;
  runWaitingSteps();
  expect(stepCount).toBe(10);
});
