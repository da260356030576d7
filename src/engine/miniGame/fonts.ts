import { log } from '../log.ts';
import type { Run } from '../text/layout.ts';
import { families } from './cssFont.ts';
import { host } from './host.ts';

const FONT_NAMES = ['text-500', 'text-700', 'text-900', 'title-400'];

/** Loads the fonts, which contain the characters of the game's own texts. All others come from the device's font. */
export function loadFonts(): void {
  for (const name of FONT_NAMES) {
    families[name] = host.loadFont(`fonts/${name}.ttf`);
    if (!families[name]) log.warn('font', name, 'could not be loaded');
  }
}

export const hasFont = (_run: Run): boolean => true;
export const loadFont = async (_run: Run): Promise<void> => {};
export const followLateFonts = (_redraw: () => void): void => {};
