/*
 * Checks how long the screen lock is held, with a virtual clock and a fake `navigator`. Each
 * `touch` also lets 200,000 ms pass, so the checks after it see the state at that later time.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from '../clock.ts';
import { keepScreenOn } from './wakeLock.ts';

class Lock {
  released = false;
  release(): void {
    this.released = true;
  }
}

afterEach(() => vi.unstubAllGlobals());

test('the screen stays on for five minutes after each touch, also after the page was hidden', async () => {
  const time = setClock(new VirtualClock());
  const page = new EventTarget();
  const locks: Lock[] = [];
  const request = async () => {
    const lock = new Lock();
    locks.push(lock);
    return lock;
  };
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  vi.stubGlobal('navigator', { wakeLock: { request } });
  const touch = async () => {
    page.dispatchEvent(new Event('pointerup'));
    await time.pass(200_000);
  };

  keepScreenOn();
  await touch();
  // Restarts the timer at 200,000 ms, so the same lock still holds at 400,000.
  await touch();
  expect(locks.map(({ released }) => released)).toEqual([false]);

  // The browser releases the lock when the page is hidden.
  locks[0]!.release();
  await touch();
  expect(locks.map(({ released }) => released)).toEqual([true, false]);

  // Completes the 300,000 ms since the last touch.
  await time.pass(100_000);
  expect(locks.map(({ released }) => released)).toEqual([true, true]);
});
