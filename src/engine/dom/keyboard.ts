import type { Stop } from '../clock.ts';
import { type BackPress, keys } from '../keys.ts';

/** How many windows a phone's back key can close before the player touches the screen again. */
const MAX_HISTORY_ENTRIES = 5;

/** Forwards key presses to `keys`, for all listeners in the game. What is typed into a field isn't forwarded. */
export function followKeys(): Stop {
  const controller = new AbortController();
  const { signal } = controller;
  window.addEventListener('keydown', forwardKey, { signal });
  followBackKey(signal);
  return () => controller.abort();
}

/**
 * Forwards presses of a phone's back key, which opens the previous entry of the browser's history. So that this isn't
 * another page, the game adds entries of its own. Browsers only allow one for each touch.
 */
function followBackKey(signal: AbortSignal): void {
  /** How many entries of the game are left, up to the current one. */
  let entryCount = countOf(history.state);
  /** Whether the last press had no effect. A touch ends this. */
  let wasIgnored = false;
  /** Whether the game goes back through its own entries to leave the page. */
  let isLeaving = false;

  const addEntry = () => {
    wasIgnored = false;
    if (entryCount >= MAX_HISTORY_ENTRIES) return;
    entryCount++;
    history.pushState({ count: entryCount }, '');
  };

  /** Returns false if the press is to leave the game: nothing handles it, or it is the second one without effect. */
  const handlePress = (): boolean => {
    const press: BackPress = { taken: false };
    keys.back.emit(press);
    const isIgnored = !!press.ignored;
    const isSecondIgnored = wasIgnored && isIgnored;
    wasIgnored = isIgnored;
    return press.taken && !isSecondIgnored;
  };

  const onNavigation = ({ state }: PopStateEvent) => {
    const isForward = countOf(state) > entryCount;
    entryCount = countOf(state);
    if (isForward) return;

    if (!isLeaving && handlePress()) return;
    // Leave the entries of the game first. This navigates again, and then the page itself is left.
    isLeaving = entryCount > 0;
    history.go(isLeaving ? -entryCount : -1);
  };

  window.addEventListener('pointerup', addEntry, { signal });
  window.addEventListener('popstate', onNavigation, { signal });
}

/** Returns how many entries of the game there are in the browser's history, up to the one with this state. */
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
