import type { Stop } from '../clock.ts';
import { type BackPress, keys } from '../keys.ts';

/** How many windows a phone's back key can close before the player touches the screen again. */
const MAX_HISTORY_ENTRIES = 5;

/** Forwards key presses to `keys`, for all listeners in the game. What is typed into a field isn't forwarded. */
export function followKeys(): Stop {
  const controller = new AbortController();
  const { signal } = controller;
  window.addEventListener('keydown', (event) => forwardKey(event), { signal });

  // A phone's back key opens the previous page. History entries of our own take its place; browsers only allow one for
  // each touch. Their state counts them.
  let count = countOf(history.state);
  let isLeaving = false;
  let wasIgnored = false;

  const addHistoryEntry = () => {
    wasIgnored = false;
    if (count >= MAX_HISTORY_ENTRIES) return;
    count++;
    history.pushState({ count }, '');
  };

  const handleNavigation = ({ state }: PopStateEvent) => {
    const oldCount = count;
    count = countOf(state);
    const isForward = count > oldCount;
    if (isForward) return;

    const press: BackPress = { taken: false };
    if (!isLeaving) keys.back.emit(press);
    const isSecondIgnored = wasIgnored && press.ignored;
    wasIgnored = !!press.ignored;
    if (press.taken && !isSecondIgnored) return;

    // Leave the game: first the remaining entries of our own, then the page.
    isLeaving = count > 0;
    history.go(-count || -1);
  };

  window.addEventListener('pointerup', addHistoryEntry, { signal });
  window.addEventListener('popstate', handleNavigation, { signal });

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
