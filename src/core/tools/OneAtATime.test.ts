import { expect, test } from 'vitest';
import { OneAtATime } from './OneAtATime.ts';

test('refuses actions while one is running, and accepts the next one after a failure', async () => {
  const claims = new OneAtATime();
  const failing = claims.run(() => Promise.reject(new Error('cut off')));
  expect(await claims.run(async () => 'second tap')).toBeNull();
  await expect(failing).rejects.toThrow('cut off');
  expect(await claims.run(async () => 'third tap')).toBe('third tap');
});
