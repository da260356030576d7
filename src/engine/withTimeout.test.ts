import { expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from './clock.ts';
import { withTimeout } from './withTimeout.ts';

test('work that never ends fails after its time limit', async () => {
  const time = setClock(new VirtualClock());
  const giveUp = vi.fn();
  const result = withTimeout(new Promise(() => {}), 2500, giveUp).catch(String);
  await time.pass(2499);
  expect(giveUp).not.toHaveBeenCalled();
  await time.pass(1);
  expect(giveUp).toHaveBeenCalledOnce();
  expect(await result).toContain('took too long');
});

test('a response that arrived while the page was asleep still counts', async () => {
  const time = setClock(new VirtualClock());
  const timers: (() => void)[] = [];
  vi.spyOn(time, 'after').mockImplementation((_ms, run) => {
    timers.push(run);
    return () => {};
  });
  const answers: ((text: string) => void)[] = [];
  const work = new Promise<string>((done) => {
    answers.push(done);
  });
  const result = withTimeout(work, 10_000);
  // However long the page was asleep, the timer that is due runs once, and before the response.
  timers.shift()!();
  answers[0]!('here');
  expect(await result).toBe('here');
});
