/*
 * Runs the back key handling against a simulated browser history. `entries` and `position` stand
 * in for the history, and `go` moves through them and sends `popstate` synchronously, so a nested
 * `history.go` has finished before the next check. Each test starts at position 1, and position 0
 * means the game was left.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { type BackPress, keys } from '../keys.ts';
import { followKeys } from './keyboard.ts';

/** The states of the browser's history entries. The first one is another page. */
let entries: unknown[];
let position: number;

/** Opens another history entry, as the browser's buttons and a phone's back key do. */
function go(steps: number): void {
  position += steps;
  if (position > 0) window.dispatchEvent(Object.assign(new Event('popstate'), { state: entries[position] }));
}

const touch = () => window.dispatchEvent(new Event('pointerup'));
const hasLeft = () => position === 0;

beforeEach(() => {
  entries = ['another page', null];
  position = 1;
  const pushState = (state: unknown) => {
    // Like a browser, this drops all entries after the current one.
    entries.splice(++position, Number.POSITIVE_INFINITY, state);
  };
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal('history', { state: null, pushState, go });

  const stop = followKeys();
  return () => {
    stop();
    vi.unstubAllGlobals();
  };
});

test('the back key closes one window after the other, and leaves the game when it is pressed twice without effect', () => {
  let windowCount = 2;
  const stop = keys.back.on((press: BackPress) => {
    press.taken = true;
    press.ignored = windowCount === 0;
    if (windowCount) windowCount--;
  });

  // Only five of these touches add an entry, so the position is 6.
  for (let count = 0; count < 8; count++) touch();
  go(-1);
  expect(windowCount).toBe(1);
  // The browser's forward button closes nothing.
  go(1);
  expect(windowCount).toBe(1);
  go(-1);
  expect(windowCount).toBe(0);

  go(-1);
  // This touch makes the next ignored press count as the first again.
  touch();
  go(-1);
  expect(hasLeft()).toBe(false);
  go(-1);
  expect(hasLeft()).toBe(true);
  stop();
});

test('the back key leaves the game at once if nothing handles it', () => {
  for (let count = 0; count < 3; count++) touch();
  go(-1);
  expect(hasLeft()).toBe(true);
});
