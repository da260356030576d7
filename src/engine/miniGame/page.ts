import type { SideInsets, Size } from '../app.ts';
import type { PageSize } from '../dom/page.ts';
import { host } from './host.ts';

export type { PageSize };

/** Space between the platform's menu and what is next to it, in pixels. */
const MENU_MARGIN = 6;
/** Maximum distance of the platform's menu from the right end of the screen, in pixels. */
const MAX_MENU_DISTANCE = 80;
/** Size of the corner with the platform's menu on most phones, in pixels. */
const USUAL_CORNER: Size = { width: 103, height: 46 };
/** Higher pixel ratios take twice as much memory, and players hardly see a difference on a phone. */
const MAX_PIXEL_RATIO = 2;
/**
 * How long after a change the measures are read again, in milliseconds, because some phones still report the old ones
 * just after they were turned.
 */
const REPORT_DELAY = 1000;

/** Calls `changed` with the size of the screen, now and whenever it or the place of the notch changes. */
export function followPageSize(_canvas: HTMLCanvasElement, changed: (size: PageSize) => void): void {
  let reported = '';
  const report = () => {
    const size = readPageSize();
    const text = JSON.stringify(size);
    if (text === reported) return;
    reported = text;
    changed(size);
  };
  const reportTwice = () => {
    report();
    setTimeout(report, REPORT_DELAY);
  };

  reportTwice();
  host.onWindowResize(reportTwice);
  // The size stays the same when the phone is turned upside down, but the notch is at the other end.
  host.onDeviceOrientationChange(reportTwice);
  host.onShow(reportTwice);
}

function readPageSize(): PageSize {
  const { windowWidth, windowHeight, pixelRatio } = host.getWindowInfo();
  // The game is always in landscape format, but at the start some phones still report an upright screen.
  const [width, height] = [Math.max(windowWidth, windowHeight), Math.min(windowWidth, windowHeight)];
  const notch = readNotch(width);
  const corner = readCorner(width - notch.right);
  return { width, height, pixelRatio: Math.min(pixelRatio, MAX_PIXEL_RATIO), notch, corner };
}

/** Returns the space that the device takes at either end of a screen with this width. */
function readNotch(width: number): SideInsets {
  const { safeArea } = host.getWindowInfo();
  if (!safeArea?.width) return { left: 0, right: 0 };

  // Some devices report the area for an upright screen. The notch, which is at the top there, may be at either end here.
  const isUpright = safeArea.height > safeArea.width;
  if (isUpright) return { left: safeArea.top, right: safeArea.top };
  return { left: Math.max(0, safeArea.left), right: Math.max(0, width - safeArea.right) };
}

/** Returns the size of the upper right corner that the platform's menu covers. `right` is where the notch begins. */
function readCorner(right: number): Size {
  const menu = host.getMenuButtonBoundingClientRect();
  // At the start, some phones report the place on an upright screen, or none.
  const isAtRight = !!menu?.width && right - menu.right < MAX_MENU_DISTANCE;
  if (!isAtRight) return USUAL_CORNER;
  return { width: Math.max(0, right - menu.left + MENU_MARGIN), height: menu.bottom + MENU_MARGIN };
}

/** Calls `onInput` whenever the player touches the screen. */
export function followInput(onInput: () => void): void {
  host.onTouchStart(onInput);
  host.onTouchMove(onInput);
}
