import { log } from '../../engine/log.ts';

/** Errors that nobody caught belong in the log too: on a phone it is all there is to read. */
export function logUncaught(): void {
  // Only pages tell of them.
  const listen = globalThis.addEventListener as typeof addEventListener | undefined;
  listen?.('error', ({ error, message }) => log.error('[onerror]', error ?? message));
  listen?.('unhandledrejection', ({ reason }) => log.error('[promiseReject]', reason));
}
