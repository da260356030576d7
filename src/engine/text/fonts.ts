import rows, { type FontRow } from 'virtual:fonts';
import { app } from '../app.ts';
import { Change, changes } from '../changes.ts';
import { clock } from '../clock.ts';
import { log } from '../log.ts';
import { onlineOrTimeout, RETRY_DELAY } from '../onlineOrTimeout.ts';
import { Label } from '../widgets/Label.ts';
import { cssFont } from './cssFont.ts';
import type { Run } from './layout.ts';

/** Fonts of the first screen. Every other font file loads with the first character that needs it. */
const FIRST_FONTS = ['400 1em Title', '500 1em Text'];
const FONT_TIMEOUT = 3000;

/**
 * Registers the fonts of the game's own texts. Resolves when those of the first screen have loaded or take too long.
 */
export async function loadFirstFonts(): Promise<void> {
  for (const row of rows) addFont(row);

  const loads = FIRST_FONTS.map((font) => document.fonts.load(font, 'A'));
  const timeout = new Promise<void>((done) => clock.after(FONT_TIMEOUT, done));
  await Promise.race([Promise.allSettled(loads), timeout]);
}

/**
 * Registers the remaining fonts, for names and chat. Loaded separately, because their list alone is as large as the
 * font of the first screen.
 */
export async function loadRemainingFonts(): Promise<void> {
  try {
    for (const row of (await import('virtual:fonts/more')).default) addFont(row);
  } catch (error) {
    log.warn('fonts', error);
    return;
  }

  redrawTexts();
}

/**
 * Registers a font, whose file loads when it is needed. The browser never retries a failed font, so a new one replaces
 * it.
 */
function addFont(row: FontRow, retryDelay = RETRY_DELAY): void {
  const [family, weight, url, unicodeRange] = row;
  const font = new FontFace(family, `url(${url})`, { weight: `${weight}`, unicodeRange });

  document.fonts.add(font);
  font.loaded.catch(async () => {
    log.warn('font', url, 'could not be loaded');
    await onlineOrTimeout(retryDelay);
    document.fonts.delete(font);
    addFont(row, 2 * retryDelay);
    redrawTexts();
  });
}

/** Whether the fonts for all characters of this text have loaded. */
export const hasFont = ({ face, text }: Run): boolean => document.fonts.check(cssFont(face), text);
export const loadFont = ({ face, text }: Run): Promise<unknown> => document.fonts.load(cssFont(face), text);

/**
 * Calls `redraw` for each font that arrives late. Safari reports a font as available after it has been loading for three
 * seconds, but gives it the status "error" until its file has arrived.
 */
export function followLateFonts(redraw: () => void): void {
  if (document.fonts.status !== 'loading') return;
  for (const font of document.fonts) {
    if (font.status === 'error') font.loaded.then(redraw, () => {});
  }
}

/** Redraws all texts, because those already shown don't notice that a font was added. */
function redrawTexts(): void {
  for (const root of [app.scene.root, app.persistent]) {
    for (const label of root.componentsBelow(Label)) changes.mark(label.node, Change.Look);
  }
}
