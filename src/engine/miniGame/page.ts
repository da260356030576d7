import type { PageSize } from '../dom/page.ts';
import { host } from './host.ts';

export type { PageSize };

/** Calls `changed` with the size of the screen, now and whenever it changes. */
export function followPageSize(_canvas: HTMLCanvasElement, changed: (size: PageSize) => void): void {
  const report = () => {
    const { windowWidth: width, windowHeight: height, pixelRatio, safeArea } = host.getWindowInfo();
    const notch = safeArea ? { left: safeArea.left, right: width - safeArea.right } : { left: 0, right: 0 };
    changed({ width, height, pixelRatio, notch });
  };

  report();
  host.onWindowResize(report);
}

/** Calls `onInput` whenever the player touches the screen. */
export function followInput(onInput: () => void): void {
  host.onTouchStart(onInput);
  host.onTouchMove(onInput);
}
