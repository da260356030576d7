/*
 * Checks in which order packages are requested, with a mock in place of the global download
 * function. Imported modules stay loaded between the tests, so state such as the download of the
 * sounds lasts from one test to the next.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { app } from '../app.ts';
import { flushPromises } from '../clock.ts';
import { log } from '../log.ts';

const loadPackage = vi.hoisted(() => {
  const load = vi.fn();
  Object.assign(globalThis, { loadPackage: load, wx: { loadFont: (path: string) => path } });
  return load;
});

let isOnline = true;
const requested = () => loadPackage.mock.calls.map(([name]) => name);

beforeEach(() => {
  isOnline = true;
  vi.spyOn(log, 'warn').mockImplementation(() => {});
  // The reset also forgets earlier calls, so the list of requested packages starts empty in each
  // test.
  loadPackage.mockReset().mockImplementation(async () => {
    if (!isOnline) throw new Error('no network');
  });
});

test('the fonts of the hall have loaded once its package is reported as downloaded', async () => {
  const { downloadPackage } = await import('./packages.ts');
  const { families } = await import('./cssFont.ts');
  await downloadPackage('hall');
  // The fake loadFont returns the path as the family's name.
  expect(families['text-700']).toBe('hall/fonts/text-700.ttf');
});

test('packages load one after the other, and continue when the connection is restored', async () => {
  const { downloadPackages, waitForPackageOf } = await import('./packages.ts');
  isOnline = false;
  downloadPackages();
  const sound = vi.fn();
  void waitForPackageOf('sound/coin.mp3').then(sound);
  await flushPromises();
  expect([requested(), sound.mock.calls.length]).toEqual([['hall'], 0]);

  isOnline = true;
  app.connected.emit();
  await flushPromises();
  // The hall appears twice, for the failed attempt and the repeated one.
  expect(requested()).toEqual(['hall', 'hall', 'tables', 'sound', 'effects', 'art']);
  expect(sound).toHaveBeenCalledOnce();
});

test('a drawing that is needed now doesn’t wait for other packages', async () => {
  const { waitForPackageOf } = await import('./packages.ts');
  await waitForPackageOf('art/bell.png');
  await waitForPackageOf('first/art/emblem.png');
  // The folder of the second drawing isn't a package, so nothing is requested for it.
  expect(requested()).toEqual(['art']);
});
