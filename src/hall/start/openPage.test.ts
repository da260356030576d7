/*
 * Checks what a player of the mini-game is told after `openPage` has tried to copy an address,
 * with a clipboard that succeeds and one that fails.
 */
import { expect, test } from 'vitest';
import { clipboard } from '../../engine/clipboard.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { openPage } from './openPage.ts';

test.each([
  ['copies the address of a web page', async () => {}, '网址已复制，请在浏览器中打开'],
  ['says that the address can’t be copied', () => Promise.reject(), '网址复制失败，请稍后重试'],
])('the mini-game, which can’t open web pages, %s', async (_, write, message) => {
  const { miniGame } = env;
  const { write: originalWrite } = clipboard;
  Object.assign(env, { miniGame: true });
  clipboard.write = write;

  // Copying is asynchronous and `openPage` returns no promise, so the toast itself signals the
  // end: its text resolves this promise.
  const toast = await new Promise((showToast) => {
    hub.UiToast = { showToast } as never;
    openPage('https://example.com');
  });
  expect(toast).toBe(message);

  Object.assign(env, { miniGame });
  clipboard.write = originalWrite;
});
