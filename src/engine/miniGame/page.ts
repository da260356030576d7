import type { SideInsets } from '../app.ts';
import type { PageSize } from '../dom/page.ts';
import { host } from './host.ts';

export type { PageSize };

/** Space between the platform's menu and what is next to it, in pixels. */
const MENU_MARGIN = 6;

/** Calls `changed` with the size of the screen, now and whenever it changes. */
export function followPageSize(_canvas: HTMLCanvasElement, changed: (size: PageSize) => void): void {
  const report = () => {
    const { windowWidth: width, windowHeight: height, pixelRatio } = host.getWindowInfo();
    const notch = readNotch();
    const menu = host.getMenuButtonBoundingClientRect();
    const corner = { width: width - notch.right - menu.left + MENU_MARGIN, height: menu.bottom + MENU_MARGIN };
    changed({ width, height, pixelRatio, notch, corner });
  };

  report();
  host.onWindowResize(report);
}

/** Returns the space that the device takes at either end of the screen. */
function readNotch(): SideInsets {
  const { windowWidth, safeArea } = host.getWindowInfo();
  if (!safeArea) return { left: 0, right: 0 };

  // Some devices report the area for an upright screen. The notch, which is at the top there, may be at either end here.
  const isUpright = safeArea.height > safeArea.width;
  if (isUpright) return { left: safeArea.top, right: safeArea.top };
  return { left: safeArea.left, right: windowWidth - safeArea.right };
}

/** Calls `onInput` whenever the player touches the screen. */
export function followInput(onInput: () => void): void {
  host.onTouchStart(onInput);
  host.onTouchMove(onInput);
}
