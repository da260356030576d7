import { vi } from 'vitest';

/** In a test, waits in real time until the check passes. The limit only ends what never comes. */
export const soon = <T>(check: () => T | Promise<T>): Promise<T> =>
  vi.waitFor(check, { timeout: 120_000, interval: 20 });
