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

/** Sends a key press to `keys`. In a field, only Esc has an effect, which leaves the field. */
function forwardKey({ key, target, isComposing, repeat }: KeyboardEvent): void {
  if (isComposing || repeat) return;

  const isField = target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
  if (isField) {
    if (key === 'Escape') target.blur();
    return;
  }

  if (key === 'Escape') keys.back.emit({ taken: false });
  else if (key === 'Enter') keys.enter.emit();
  else keys.typed.emit(key);
}
