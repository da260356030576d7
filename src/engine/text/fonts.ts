import css from 'virtual:fonts';
import { app } from '../app.ts';
import { Change, changes } from '../changes.ts';
import { clock } from '../clock.ts';
import { log } from '../log.ts';
import { Label } from '../widgets/Label.ts';

/** What the first screen is written in; every other file comes with the first character that needs it. */
const FIRST = ['400 1em Title', '500 1em Text'];
const PATIENCE = 3000;

/** Makes the fonts of the game's own texts known. Done when the first are there, or are too long in coming. */
export async function useFonts(): Promise<void> {
  addRules(css);
  const loads = FIRST.map((font) => document.fonts.load(font, 'A'));
  await Promise.race([Promise.allSettled(loads), new Promise<void>((done) => clock.after(PATIENCE, done))]);
}

/** The rest of the fonts, for names and chat. Their list alone is as large as the first screen's font. */
export async function useMoreFonts(): Promise<void> {
  try {
    addRules((await import('virtual:fonts/more')).default);
  } catch (error) {
    log.warn('fonts', error);
    return;
  }
  // Texts shown until now could not know that there is a font for them.
  for (const root of [app.scene.root, app.persistent]) {
    for (const label of root.componentsBelow(Label)) changes.mark(label.node, Change.Look);
  }
}

function addRules(text: string): void {
  const style = document.createElement('style');
  style.textContent = text;
  document.head.append(style);
}
