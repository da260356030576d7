import { log } from '../../engine/log.ts';

/** Writes uncaught errors to the log, which is all that developers can read on a phone. */
export function logUncaught(): void {
  // These events exist only in web pages.
  const listen = globalThis.addEventListener as typeof addEventListener | undefined;
  listen?.('error', ({ error, message }) => log.error('[onerror]', error ?? message));
  listen?.('unhandledrejection', ({ reason }) => log.error('[promiseReject]', reason));
}
