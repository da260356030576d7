/*
 * Checks that touch points tell apart two devices with the same user agent.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vi.unstubAllGlobals());

test.each([
  ['an iPad, which calls itself a Mac, as iOS', 5, 'ios'],
  ['a Mac', 0, 'mac'],
])('recognizes %s', async (_, maxTouchPoints, os) => {
  const userAgent = 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 (KHTML, like Gecko)';
  vi.stubGlobal('navigator', { userAgent, maxTouchPoints });
  // `env.os` is computed on import, so each case loads the module anew.
  vi.resetModules();
  const { env } = await import('./env.ts');
  expect(env.os).toBe(os);
});
