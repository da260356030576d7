import { clipboard } from '../engine/clipboard.ts';
import type { Stop } from '../engine/clock.ts';

/**
 * Copies text with the platform's own clipboard from now on, for platforms without the browser's functions. Returns a
 * function that restores the previous way.
 */
export function setClipboardWriter(write: (text: string) => void | Promise<void>): Stop {
  const previous = clipboard.write;
  clipboard.write = async (text) => write(await text);
  return () => {
    clipboard.write = previous;
  };
}
