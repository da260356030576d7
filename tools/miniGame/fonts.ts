import type { Plugin } from 'vite';
import { FIRST_SCREENS, fontLicenses, packFonts } from '../fonts.ts';

/** These folders contain all texts that appear before the hall, including messages about the connection. */
const FIRST_TEXTS = [...FIRST_SCREENS, 'src/net'];
/** Numbers of the texts in a font file that name the font. */
const NAME_IDS = [1, 3, 4, 6, 16];

/**
 * Adds font files with the characters of the first screens to the main package, and those with the characters of all the
 * game's own texts to the package of the hall.
 */
export function miniGameFonts(): Plugin {
  return {
    name: 'mini-game-fonts',
    async buildStart() {
      for (const file of fontLicenses()) this.emitFile({ type: 'asset', ...file });
      for (const { name, content } of await packFonts(FIRST_TEXTS))
        this.emitFile({ type: 'asset', fileName: `fonts/${name}.ttf`, source: renameFont(content) });
      for (const { name, content } of await packFonts())
        this.emitFile({ type: 'asset', fileName: `hall/fonts/${name}.ttf`, source: content });
    },
  };
}

/**
 * Changes the first letter of a font's names, because a device can't load two fonts with the same name. The table with
 * the names consists of rows of 12 bytes and, after them, the texts.
 */
function renameFont(font: Uint8Array): Uint8Array {
  const result = Buffer.from(font);
  const start = result.readUInt32BE(result.indexOf('name', 12, 'latin1') + 8);
  const texts = start + result.readUInt16BE(start + 4);
  const firstLetters = new Set<number>();
  for (let i = 0; i < result.readUInt16BE(start + 2); i++) {
    const row = start + 6 + 12 * i;
    const isMacintoshText = result.readUInt16BE(row) === 1;
    // All other texts have two bytes for each character.
    const letter = texts + result.readUInt16BE(row + 10) + (isMacintoshText ? 0 : 1);
    if (NAME_IDS.includes(result.readUInt16BE(row + 6))) firstLetters.add(letter);
  }

  // Several names can share a text.
  for (const letter of firstLetters) result[letter] = 'X'.charCodeAt(0);
  return result;
}
