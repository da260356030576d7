import { clipboard } from '../engine/clipboard.ts';
import type { Stop } from '../engine/clock.ts';

/** For platforms with a clipboard of their own: what browsers have for it isn't there. */
export function copyBy(write: (text: string) => void | Promise<void>): Stop {
  const before = clipboard.write;
  clipboard.write = async (text) => write(await text);
  return () => {
    clipboard.write = before;
  };
}
