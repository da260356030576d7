import type { Stop } from '../clock.ts';
import { keys } from '../keys.ts';

/** Forwards the keys that mean the same everywhere. What is typed into a field isn't forwarded. */
export function followKeys(): Stop {
  const end = new AbortController();
  const { signal } = end;
  window.addEventListener('keydown', (event) => press(event), { signal });
  // A phone's back key opens the previous page. A history entry of our own takes its place; browsers only allow that
  // after a touch.
  let hasStep = false;
  const step = () => {
    if (!hasStep) history.pushState(null, '');
    hasStep = true;
  };
  const back = () => {
    hasStep = false;
    const press = { taken: false };
    keys.back.emit(press);
    if (!press.taken) history.back();
  };
  window.addEventListener('pointerup', step, { signal });
  window.addEventListener('popstate', back, { signal });
  return () => end.abort();
}

function press({ key, target, isComposing, repeat }: KeyboardEvent): void {
  if (isComposing || repeat) return;
  const isField = target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
  if (key === 'Escape' && isField) target.blur();
  else if (key === 'Escape') keys.back.emit({ taken: false });
  else if (isField) return;
  else if (key === 'Enter') keys.enter.emit();
  else keys.typed.emit(key);
}
