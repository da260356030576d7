import type { Stop } from '../clock.ts';
import { keys } from '../keys.ts';

/** How many windows a phone's back key can close before the player touches the screen again. */
const MAX_HISTORY_ENTRIES = 5;

/** Forwards key presses to `keys`, for all listeners in the game. What is typed into a field isn't forwarded. */
export function followKeys(): Stop {
  const controller = new AbortController();
  const { signal } = controller;
  window.addEventListener('keydown', (event) => forwardKey(event), { signal });

  // A phone's back key opens the previous page. History entries of our own take its place; browsers only allow one for
  // each touch. Their state counts them.
  const addHistoryEntry = () => {
    const count = countOf(history.state);
    if (count < MAX_HISTORY_ENTRIES) history.pushState({ count: count + 1 }, '');
  };

  let isLeaving = false;
  const handleBack = ({ state }: PopStateEvent) => {
    const press = { taken: false };
    if (!isLeaving) keys.back.emit(press);
    if (press.taken) return;

    // No listener has used the key, so it leaves the game: first the remaining entries of our own, then the page.
    const count = countOf(state);
    isLeaving = count > 0;
    history.go(-count || -1);
  };

  window.addEventListener('pointerup', addHistoryEntry, { signal });
  window.addEventListener('popstate', handleBack, { signal });

  return () => controller.abort();
}

/** Returns how many history entries of our own there are up to the one with this state. */
const countOf = (state: { count?: number } | null): number => state?.count ?? 0;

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
