import { app } from '../engine/app.ts';
import type { Stop } from '../engine/clock.ts';
import { env, isPlainBrowser } from '../engine/env.ts';
import { withTimeout } from '../engine/withTimeout.ts';
import { hub } from '../hub.ts';
import { showQuestion } from './questions.ts';

/** How long loading may take before the player is offered a restart, in milliseconds. */
const SLOW_LOAD_TIMEOUT = 16_000;

/**
 * Whether an exit button can close the game. A browser page that isn't embedded can't close itself, so the button would
 * only leave the player with a dead screen.
 */
export const canLeave = (): boolean => !isPlainBrowser() || env.framed;

export function restart(): void {
  hub.dovImageCache.clear();
  app.restart();
}

/**
 * Asks the player what to do when the game can't continue to load: retry or, where that is possible, leave. The
 * returned function closes the question.
 */
export function askToRestart(title = '网络异常', message = '当前网络不稳定,请点击重试'): Stop {
  // Without a text, the exit button is hidden.
  const exitText = canLeave() ? '退出' : undefined;
  const exit = () => hub.loginService.exitGame();
  return showQuestion({ title, message, ok: '重试', cancel: exitText }, restart, exit);
}

/**
 * Offers a restart until `loading` has finished. Code that was requested over a dead connection never arrives, and
 * browsers don't report this, so only a new page can request it again.
 */
export async function askToRestartUntil(loading: Promise<unknown>): Promise<void> {
  const closeQuestion = askToRestart();
  // It doesn't matter here whether loading succeeds or fails.
  await loading.catch(() => {});
  closeQuestion();
}

/** Returns `loading`. If it takes too long, the player is offered a restart in the meantime. */
export function offerRestartIfSlow<T>(loading: Promise<T>): Promise<T> {
  const offerRestart = () => void askToRestartUntil(loading);
  // The caller receives errors through the returned promise, so they are ignored here.
  withTimeout(loading, SLOW_LOAD_TIMEOUT, offerRestart).catch(() => {});
  return loading;
}
