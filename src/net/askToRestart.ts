import { app } from '../engine/app.ts';
import type { Stop } from '../engine/clock.ts';
import { env } from '../engine/env.ts';
import { inTime } from '../engine/inTime.ts';
import { hub } from '../hub.ts';
import { ask } from './ask.ts';

/** Milliseconds after which nobody believes any more that something comes. */
const PATIENCE = 16_000;

/** A page of the browser can't end itself: a button for it would only leave a dead picture. */
export const canLeave = (): boolean => !env.browser || env.native || env.miniGame || env.framed;

export function restart(): void {
  hub.dovImageCache.clear();
  app.restart();
}

/**
 * For a start that can't go on: the player tries again, or leaves where that is possible. What it returns takes the
 * question back.
 */
export function askToRestart(title = '网络异常', message = '当前网络不稳定,请点击重试'): Stop {
  const cancel = canLeave() ? '退出' : undefined;
  return ask({ title, message, ok: '重试', cancel }, restart, () => hub.loginService.exitGame());
}

/** Code that was asked for on a dead line never comes, and no browser says so: only a new page asks for it again. */
export async function askToRestartUntil(coming: Promise<unknown>): Promise<void> {
  const takeBack = askToRestart();
  await coming.catch(() => {});
  takeBack();
}

/** What comes; who has to wait too long for it may start anew meanwhile. */
export function orRestart<T>(coming: Promise<T>): Promise<T> {
  inTime(coming, PATIENCE, () => void askToRestartUntil(coming)).catch(() => {});
  return coming;
}
