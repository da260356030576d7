/*
 * Checks how a store copes with a `localStorage` that first refuses writes and later accepts them.
 * The stub's `isFull` switches between the two, and `saved` shows what really reached the browser.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { log } from './log.ts';
import { pageStorage } from './storage.ts';

afterEach(() => vi.unstubAllGlobals());

test('a value that a full browser storage refuses is kept while the page is open', () => {
  vi.spyOn(log, 'write').mockReturnValue();

  const saved: Record<string, string> = { ticked: 'no' };
  let isFull = true;
  const setItem = (key: string, text: string) => {
    if (isFull) throw new Error('full');
    saved[key] = text;
  };
  const removeItem = (key: string) => delete saved[key];
  vi.stubGlobal('localStorage', { getItem: (key: string) => saved[key] ?? null, setItem, removeItem });

  const store = pageStorage();
  store.set('ticked', 'yes');
  // The refused 'yes' is read from memory, which takes precedence over the older 'no' on the
  // device.
  expect([store.get('ticked'), saved.ticked]).toEqual(['yes', 'no']);
  isFull = false;
  store.set('ticked', 'again');
  expect([store.get('ticked'), saved.ticked]).toEqual(['again', 'again']);
  store.remove('ticked');
  expect(store.get('ticked')).toBeNull();
});
