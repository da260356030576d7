import rows, { type FontRow } from 'virtual:fonts';
import { app } from '../app.ts';
import { Change, changes } from '../changes.ts';
import { clock } from '../clock.ts';
import { connectedOr, RETRY } from '../connectedOr.ts';
import { log } from '../log.ts';
import { Label } from '../widgets/Label.ts';

/** What the first screen is written in; every other file comes with the first character that needs it. */
const FIRST = ['400 1em Title', '500 1em Text'];
const PATIENCE = 3000;

/** Makes the fonts of the game's own texts known. Done when the first are there, or are too long in coming. */
export async function useFonts(): Promise<void> {
  for (const row of rows) addFont(row);
  const loads = FIRST.map((font) => document.fonts.load(font, 'A'));
  await Promise.race([Promise.allSettled(loads), new Promise<void>((done) => clock.after(PATIENCE, done))]);
}

/** The rest of the fonts, for names and chat. Their list alone is as large as the first screen's font. */
export async function useMoreFonts(): Promise<void> {
  try {
    for (const row of (await import('virtual:fonts/more')).default) addFont(row);
  } catch (error) {
    log.warn('fonts', error);
    return;
  }
  paintTextsAnew();
}

/** Its file comes when it is needed. One that was lost with the line would stay so: another takes its place. */
function addFont(row: FontRow, pause = RETRY): void {
  const [family, weight, url, unicodeRange] = row;
  const font = new FontFace(family, `url(${url})`, { weight: `${weight}`, unicodeRange });
  document.fonts.add(font);
  font.loaded.catch(async () => {
    log.warn('font', url, 'could not be loaded');
    await connectedOr(pause);
    document.fonts.delete(font);
    addFont(row, 2 * pause);
    paintTextsAnew();
  });
}

/** Those shown until now could not know that there is a font for them. */
function paintTextsAnew(): void {
  for (const root of [app.scene.root, app.persistent]) {
    for (const label of root.componentsBelow(Label)) changes.mark(label.node, Change.Look);
  }
}
