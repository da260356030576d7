/*
 * Feeds the measures of different phones to followPageSize and checks which sizes it reports. The
 * fake platform reads the phone object at each call, so a test describes the phone first and may
 * change it later. Time is faked, so the delayed second reading only happens when a test advances
 * the clock.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { PageSize } from '../dom/page.ts';

/** What the platform reports about a phone, in its own words. */
const phone = vi.hoisted(() => {
  const device = { window: {}, menu: {}, turn: () => {} };
  Object.assign(globalThis, {
    wx: {
      getWindowInfo: () => device.window,
      getMenuButtonBoundingClientRect: () => device.menu,
      onWindowResize: () => {},
      onShow: () => {},
      onDeviceOrientationChange: (listener: () => void) => {
        // Keeps the listener, so that a test can turn the phone itself.
        device.turn = listener;
      },
    },
  });
  return device;
});

import { followPageSize } from './page.ts';

const area = (left: number, top: number, right: number, bottom: number) => ({
  left,
  top,
  right,
  bottom,
  width: right - left,
  height: bottom - top,
});
const LANDSCAPE = { windowWidth: 812, windowHeight: 375, pixelRatio: 3 };
const MENU = area(671, 8, 758, 40);
const UPRIGHT_MENU = area(281, 48, 368, 80);

beforeEach(() => {
  vi.useFakeTimers();
  return () => vi.useRealTimers();
});

function reportedSizes(): PageSize[] {
  const sizes: PageSize[] = [];
  followPageSize({} as HTMLCanvasElement, (size) => sizes.push(size));
  return sizes;
}

// In the first case, the menu ends 812 - 802 = 10 pixels from the right, which is near enough, so
// the corner is 812 - 715 + 6 = 103 wide and 40 + 6 = 46 high. The upright menu would be 812 - 368
// = 444 pixels away, so the usual corner is taken instead.
test.each<[string, object, object, Partial<PageSize>]>([
  [
    'a notch on the left',
    { ...LANDSCAPE, safeArea: area(44, 0, 812, 375) },
    area(715, 8, 802, 40),
    { notch: { left: 44, right: 0 }, corner: { width: 103, height: 46 } },
  ],
  [
    'a notch at the top of an upright screen',
    { ...LANDSCAPE, safeArea: area(0, 44, 375, 778) },
    MENU,
    { notch: { left: 44, right: 44 }, corner: { width: 103, height: 46 } },
  ],
  ['no safe area', LANDSCAPE, area(715, 8, 802, 40), { notch: { left: 0, right: 0 } }],
  ['an empty safe area', { ...LANDSCAPE, safeArea: area(0, 0, 0, 0) }, MENU, { notch: { left: 0, right: 0 } }],
  [
    'an upright screen, although the phone is already turned',
    { windowWidth: 375, windowHeight: 812, pixelRatio: 3 },
    UPRIGHT_MENU,
    { width: 812, height: 375, corner: { width: 103, height: 46 } },
  ],
  ['no menu', LANDSCAPE, {}, { corner: { width: 103, height: 46 } }],
])('fits the interface to a phone that reports %s', (_name, window, menu, expected) => {
  Object.assign(phone, { window, menu });
  expect(reportedSizes()).toMatchObject([expected]);
});

test('follows the notch to the other end, even if the phone reports it late', () => {
  Object.assign(phone, { window: { ...LANDSCAPE, safeArea: area(44, 0, 812, 375) }, menu: MENU });
  const sizes = reportedSizes();
  phone.turn();
  phone.window = { ...LANDSCAPE, safeArea: area(0, 0, 768, 375) };
  // The turn itself reported nothing, because the measures were still the old ones. Only a later
  // reading finds the right notch of 812 - 768 = 44.
  vi.advanceTimersByTime(1000);
  expect(sizes.map(({ notch }) => notch)).toEqual([
    { left: 44, right: 0 },
    { left: 0, right: 44 },
  ]);
});
