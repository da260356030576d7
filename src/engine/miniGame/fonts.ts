import { log } from '../log.ts';
import type { Run } from '../text/layout.ts';
import { families } from './cssFont.ts';
import { host } from './host.ts';

const FONT_NAMES = ['text-500', 'text-700', 'text-900', 'title-400'];

/** Functions that redraw the texts which were drawn with the first fonts. Null once all fonts have loaded. */
let waitingTexts: (() => void)[] | null = [];

/** Loads fonts with the characters of the first screens. */
export const loadFirstFonts = (): void => loadFonts('fonts');

/**
 * Loads the fonts with all characters of the game's own texts, which are in the package of the hall. All other characters
 * come from the device's font.
 */
export function loadAllFonts(): void {
  if (!waitingTexts) return;
  const redraws = waitingTexts;
  waitingTexts = null;

  loadFonts('hall/fonts');
  for (const redraw of redraws) redraw();
}

function loadFonts(folder: string): void {
  for (const name of FONT_NAMES) {
    const family = host.loadFont(`${folder}/${name}.ttf`);
    if (family) families[name] = family;
    else log.warn('font', folder, name, 'could not be loaded');
  }
}

export const hasFont = (_run: Run): boolean => true;
export const loadFont = async (_run: Run): Promise<void> => {};
export const followLateFonts = (redraw: () => void): void => void waitingTexts?.push(redraw);
