/*
 * Overlaps actions on one guard to show that its lock is released even by a rejection.
 */
import { expect, test } from 'vitest';
import { OneAtATime } from './OneAtATime.ts';

test('refuses a second action while the first one is running, and accepts the next one after a failure', async () => {
  const guard = new OneAtATime();
  // Not awaited yet, so the guard is still busy at the second tap.
  const failing = guard.run(() => Promise.reject(new Error('cut off')));
  expect(await guard.run(async () => 'second tap')).toBeNull();
  await expect(failing).rejects.toThrow('cut off');
  expect(await guard.run(async () => 'third tap')).toBe('third tap');
});
