import { expect, test } from 'vitest';
import { OneAtATime } from './OneAtATime.ts';

test('what comes meanwhile is refused; a failure lets the next one in', async () => {
  const claims = new OneAtATime();
  const failing = claims.run(() => Promise.reject(new Error('cut off')));
  expect(await claims.run(async () => 'second tap')).toBeNull();
  await expect(failing).rejects.toThrow('cut off');
  expect(await claims.run(async () => 'third tap')).toBe('third tap');
});
