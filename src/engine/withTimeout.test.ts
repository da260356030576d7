import { expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from './clock.ts';
import { withTimeout } from './withTimeout.ts';

test('work that never ends fails when its time limit is reached', async () => {
  const time = setClock(new VirtualClock());
  const onTimeout = vi.fn();
  const result = withTimeout(new Promise(() => {}), 2500, onTimeout).catch(String);

  await time.pass(2499);
  expect(onTimeout).not.toHaveBeenCalled();
  await time.pass(1);
  expect(onTimeout).toHaveBeenCalledOnce();
  expect(await result).toContain('took too long');
});

test('a response that arrived while the page was asleep is accepted, even if the time limit has passed', async () => {
  const time = setClock(new VirtualClock());
  const timers: (() => void)[] = [];

  vi.spyOn(time, 'after').mockImplementation((_ms, run) => {
    timers.push(run);
    return () => {};
  });

  const resolvers: ((text: string) => void)[] = [];
  const work = new Promise<string>((done) => {
    resolvers.push(done);
  });
  const result = withTimeout(work, 10_000);

  // When the page wakes up, only the one timer that is due runs before the response is handled, however long the page
  // was asleep.
  timers.shift()!();
  resolvers[0]!('here');
  expect(await result).toBe('here');
});
