import type { Stop } from '../clock.ts';
import { keys } from '../keys.ts';

/** Forwards key presses to `keys`, for all listeners in the game. What is typed into a field isn't forwarded. */
export function followKeys(): Stop {
  const controller = new AbortController();
  const { signal } = controller;
  window.addEventListener('keydown', (event) => forwardKey(event), { signal });

  // A phone's back key opens the previous page. A history entry of our own takes its place; browsers only allow that
  // after a touch.
  let hasHistoryEntry = false;
  const addHistoryEntry = () => {
    if (!hasHistoryEntry) history.pushState(null, '');
    hasHistoryEntry = true;
  };

  const handleBack = () => {
    hasHistoryEntry = false;
    const press = { taken: false };
    keys.back.emit(press);
    // No listener has used the key, so it leaves the game.
    if (!press.taken) history.back();
  };

  window.addEventListener('pointerup', addHistoryEntry, { signal });
  window.addEventListener('popstate', handleBack, { signal });

  return () => controller.abort();
}

/** The code of every key that an input method has handled. */
const HANDLED_KEY = 229;

/**
 * Whether a key was pressed for the input method, for example Enter to confirm a word. Safari reports such a key only
 * after the word is complete, so there its code is the only sign.
 */
export const isForInputMethod = ({ isComposing, keyCode }: KeyboardEvent): boolean =>
  isComposing || keyCode === HANDLED_KEY;

/** Sends a key press to `keys`. In a field, only Esc has an effect, which leaves the field. */
function forwardKey(event: KeyboardEvent): void {
  const { key, target, repeat } = event;
  if (isForInputMethod(event) || repeat) return;

  const isField = target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
  if (isField) {
    if (key === 'Escape') target.blur();
    return;
  }

  if (key === 'Escape') keys.back.emit({ taken: false });
  else if (key === 'Enter') keys.enter.emit();
  else keys.typed.emit(key);
}
