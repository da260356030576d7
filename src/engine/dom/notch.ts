import type { SideInsets } from '../app.ts';

/**
 * Reports the space that the device takes at the ends of the page, now and whenever it is turned. Only CSS knows these
 * values.
 */
export function followNotch(changed: (notch: SideInsets) => void): void {
  // An invisible element measures both ends: its width is the space at the left, and its height the space at the right.
  const probe = document.createElement('div');
  probe.style.cssText =
    'position:fixed;visibility:hidden;width:env(safe-area-inset-left);height:env(safe-area-inset-right)';
  document.body.append(probe);

  const observer = new ResizeObserver(() => changed({ left: probe.offsetWidth, right: probe.offsetHeight }));
  observer.observe(probe);
}
