import type { Plugin } from 'vite';
import { fontLicenses, packFonts } from '../fonts.ts';

/** Adds one font file for each weight, with the characters of the game's own texts. */
export function miniGameFonts(): Plugin {
  return {
    name: 'mini-game-fonts',
    async buildStart() {
      for (const file of fontLicenses()) this.emitFile({ type: 'asset', ...file });
      for (const { name, content } of await packFonts())
        this.emitFile({ type: 'asset', fileName: `fonts/${name}.ttf`, source: content });
    },
  };
}
