import { vi } from 'vitest';

/** Waits in real time until the check passes. The timeout is only there to end a test that would hang forever. */
export const waitFor = <T>(check: () => T | Promise<T>): Promise<T> =>
  vi.waitFor(check, { timeout: 120_000, interval: 20 });
