import type { SideInsets, Size } from '../app.ts';

/** How much of the page the canvas fills, in the page's own pixels. */
export interface PageSize {
  width: number;
  height: number;
  /** Device pixels per pixel of the page. */
  pixelRatio: number;
  notch: SideInsets;
  /** Size of the upper right corner, if the platform covers it with a button. */
  corner?: Size;
}

/** How much of the page's height a phone's keyboard leaves at most. A browser's own bars leave more. */
const MAX_HEIGHT_LEFT = 0.75;
/** How long a keyboard takes at most to close, in milliseconds. */
const KEYBOARD_CLOSE_TIME = 1000;

/** Calls `changed` with the size of the canvas, now and whenever the page or the device's notch changes. */
export function followPageSize(canvas: HTMLCanvasElement, changed: (size: PageSize) => void): void {
  let notch: SideInsets = { left: 0, right: 0 };
  const makeRoomForKeyboard = keyboardSpace();
  let reported = '';
  const report = () => {
    makeRoomForKeyboard();
    // `clientWidth` and `clientHeight` are rounded. On a screen scaled to 125 %, the canvas would often be a pixel too
    // large and look blurred.
    const { width, height } = canvas.getBoundingClientRect();
    const size = { width, height, pixelRatio: window.devicePixelRatio, notch };

    // Otherwise, cards that are being dealt would jump to their places when a keyboard opens or closes.
    const text = JSON.stringify(size);
    if (text === reported) return;
    reported = text;
    changed(size);
  };

  report();
  window.addEventListener('resize', report);
  // A window that was made lower while the player typed stays so afterwards.
  window.addEventListener('focusout', () => setTimeout(report, KEYBOARD_CLOSE_TIME));
  followPixelRatio(report);
  followNotch((newNotch) => {
    notch = newNotch;
    report();
  });
}

/**
 * Some phones make the page lower while their keyboard is open. The client would shrink with it, and nobody could read
 * what they type. Returns a function that keeps the client's size then, and scrolls to the field.
 */
function keyboardSpace(): () => void {
  const { body, documentElement: page } = document;
  /** The page's height without a keyboard, by its width, because a phone can be turned while its player types. */
  const fullHeights = new Map<number, number>();

  return () => {
    const { clientWidth: width, clientHeight: height } = page;
    const fullHeight = fullHeights.get(width) ?? height;
    const field = document.activeElement;
    const isTyping = !!field?.matches('input, textarea');
    const isKeyboardOpen = isTyping && height < MAX_HEIGHT_LEFT * fullHeight;
    if (isKeyboardOpen) {
      // With a transform, the field scrolls together with the canvas below it.
      body.style.cssText = `height:${fullHeight}px;transform:translate(0)`;
      field!.scrollIntoView({ block: 'center' });
    } else {
      body.style.cssText = '';
      fullHeights.set(width, height);
    }
  };
}

/** Calls `changed` when the page gets another pixel ratio. On a second monitor, its size may stay the same. */
function followPixelRatio(changed: () => void): void {
  // The query only matches the current ratio, so each change needs a new one.
  const query = matchMedia(`(resolution: ${window.devicePixelRatio}dppx)`);
  const onChange = () => {
    followPixelRatio(changed);
    changed();
  };
  query.addEventListener('change', onChange, { once: true });
}

/**
 * Reports the space that the device takes at the ends of the page, now and whenever it is turned. Only CSS knows these
 * values.
 */
function followNotch(changed: (notch: SideInsets) => void): void {
  // An invisible element measures both ends: its width is the space at the left, and its height the space at the right.
  const probe = document.createElement('div');
  probe.style.cssText =
    'position:fixed;visibility:hidden;width:env(safe-area-inset-left);height:env(safe-area-inset-right)';
  document.body.append(probe);

  const observer = new ResizeObserver(() => changed({ left: probe.offsetWidth, right: probe.offsetHeight }));
  observer.observe(probe);
}

/** Calls `onInput` whenever the player touches, moves or types something. */
export function followInput(onInput: () => void): void {
  for (const kind of ['pointerdown', 'pointermove', 'wheel', 'keydown'])
    window.addEventListener(kind, onInput, { passive: true });
}
