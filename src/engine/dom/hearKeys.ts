import type { Stop } from '../clock.ts';

/** Tells of every key that is pressed, but not of what is typed into a field. */
export function hearKeys(press: (key: string) => void): Stop {
  const hear = ({ key, target }: KeyboardEvent) => {
    const isTyping = target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
    if (!isTyping) press(key);
  };
  globalThis.addEventListener?.('keydown', hear);
  return () => globalThis.removeEventListener?.('keydown', hear);
}
