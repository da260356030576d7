import { app } from '../engine/app.ts';
import type { Stop } from '../engine/clock.ts';
import { env } from '../engine/env.ts';
import { withTimeout } from '../engine/withTimeout.ts';
import { hub } from '../hub.ts';
import { showQuestion } from './questions.ts';

/** Milliseconds after which loading is considered to have failed. */
const PATIENCE = 16_000;

/** A browser page can't close itself, so an exit button would only leave the player with a dead screen. */
export const canLeave = (): boolean => !env.browser || env.native || env.miniGame || env.framed;

export function restart(): void {
  hub.dovImageCache.clear();
  app.restart();
}

/**
 * Shown when the start can't continue: the player can retry, or leave where that is possible. The returned function
 * withdraws the question.
 */
export function askToRestart(title = '网络异常', message = '当前网络不稳定,请点击重试'): Stop {
  const cancel = canLeave() ? '退出' : undefined;
  return showQuestion({ title, message, ok: '重试', cancel }, restart, () => hub.loginService.exitGame());
}

/**
 * Offers a restart until `coming` is done. Code that was requested over a dead connection never arrives, and browsers
 * don't report this, so only a new page can request it again.
 */
export async function askToRestartUntil(coming: Promise<unknown>): Promise<void> {
  const takeBack = askToRestart();
  await coming.catch(() => {});
  takeBack();
}

/** Returns `coming`. If it takes too long, the player is offered a restart in the meantime. */
export function offerRestartIfSlow<T>(coming: Promise<T>): Promise<T> {
  withTimeout(coming, PATIENCE, () => void askToRestartUntil(coming)).catch(() => {});
  return coming;
}
