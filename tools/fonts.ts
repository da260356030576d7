import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { FontRow } from 'virtual:fonts';
import subset from 'subset-font';
import type { Plugin } from 'vite';

const PACKAGES = 'node_modules/@fontsource';
const CACHE = 'node_modules/.cache/fonts';

interface FontCut {
  family: string;
  weight: number;
  package: string;
  /**
   * Source files whose characters are put into the font file for the first screens. By default, these are the ones in
   * `FIRST_SCREENS`.
   */
  first?: string[];
}

const FONT_CUTS: FontCut[] = [
  { family: 'Title', weight: 400, package: 'zcool-kuaile' },
  { family: 'Text', weight: 500, package: 'noto-sans-sc' },
  // Only a few texts are bold before the hall appears. The bold font file for the first screens therefore only needs
  // the characters in these source files.
  {
    family: 'Text',
    weight: 700,
    package: 'noto-sans-sc',
    first: ['src/hall/start/uiLoginMain.ts', 'src/hall/start/ageMark.ts'],
  },
];

const LETTERS = Array.from({ length: 95 }, (_, i) => String.fromCharCode(32 + i)).join('');

/**
 * Amounts are written in the heaviest weight, so its font file only contains the characters that appear in amounts. For
 * all other characters, the bold font is used instead.
 */
const HEAVY_CUT: FontCut = { family: 'Text', weight: 900, package: 'noto-sans-sc' };
const HEAVY_CHARACTERS = `${LETTERS}×万亿倍番`;

/**
 * In the title font, a 0 looks like the character for "mouth", so titles use the heavy text font for numbers and
 * letters.
 */
const TITLE_CUT = FONT_CUTS[0]!;

/**
 * The font packages split each font into numbered files. Finds, in the style sheet of a package, the name of each of
 * these files and the characters that it contains.
 */
const NUMBERED_RANGES = /url\(\.\/files\/([\w-]+-\d+-\d+-normal)\.woff2\)[^}]*unicode-range: ([^;]+);/g;

/**
 * The texts in these source folders appear first, so they get font files of their own. The files for all other texts
 * only load when one of their characters is shown.
 */
export const FIRST_SCREENS = ['src/engine', 'src/ui/common', 'src/hall/start'];
const ALL_SOURCES = ['src', 'localhall'];
/**
 * Number of fonts that are preloaded for the first screen: those for titles and plain text. They come first in the list
 * of fonts.
 */
const PRELOADED_ROWS = 2;

interface File {
  /** File name without its extension. */
  name: string;
  content: Uint8Array;
}

/**
 * Provides the list of fonts as `virtual:fonts`. These fonts only contain the characters in the game's own texts.
 * Players' names and chat can contain others, so `virtual:fonts/more` lists additional font files. Each of them only
 * loads when one of its characters is shown.
 */
export function fonts(): Plugin {
  let isBuild = false;
  let isTest = false;
  let first: string[] = [];
  /** Fonts that the development server sends, by address. */
  const servedFonts = new Map<string, Uint8Array>();

  return {
    name: 'fonts',
    config: (_config, { command, mode }) => {
      isBuild = command === 'build';
      isTest = mode === 'test';
    },
    configureServer: ({ middlewares }) => {
      middlewares.use(({ url = '' }, response, next) => {
        const font = servedFonts.get(url.slice(1));
        if (font) response.setHeader('Content-Type', 'font/woff2').end(font);
        else next();
      });
    },
    buildStart() {
      if (!isBuild) return;

      for (const file of fontLicenses()) this.emitFile({ type: 'asset', ...file });
    },
    resolveId: (id) => (id.startsWith('virtual:fonts') ? `\0${id}` : undefined),
    // Preloads the fonts for the first screen while the code is still being fetched.
    transformIndexHtml: () =>
      first.map((href) => ({
        tag: 'link',
        attrs: { rel: 'preload', as: 'font', type: 'font/woff2', crossorigin: '', href },
      })),
    async load(id) {
      if (!id.startsWith('\0virtual:fonts')) return undefined;
      // Tests need no fonts, because they draw nothing.
      if (isTest) return 'export default [];';

      const publishFont = ({ name, content }: File) => {
        const fileName = `assets/fonts/${name}-${hashOf(content)}.woff2`;
        if (isBuild) this.emitFile({ type: 'asset', fileName, source: content });
        else servedFonts.set(fileName, content);
        return fileName;
      };
      const rows = id.endsWith('more') ? createRangeRows(publishFont) : await createFontRows(publishFont);
      if (!id.endsWith('more')) first = rows.slice(0, PRELOADED_ROWS).map(([, , url]) => url);

      return `export default ${JSON.stringify(rows)};`;
    },
  };
}

async function createFontRows(publishFont: (file: File) => string): Promise<FontRow[]> {
  const rows: FontRow[] = [];
  for (const isForFirstScreens of [true, false]) {
    for (const cut of FONT_CUTS) {
      const firstCharacters = charactersOf(cut.first ?? FIRST_SCREENS);
      const remainingCharacters = excludeCharacters(charactersOf(ALL_SOURCES), firstCharacters);
      const neededCharacters = isForFirstScreens ? firstCharacters : remainingCharacters;
      const characters = cut === TITLE_CUT ? excludeCharacters(neededCharacters, LETTERS) : neededCharacters;
      const url = publishFont(await createFontSubset(cut, characters));
      rows.push(row(cut, url, rangesOf(characters)));
      if (cut.weight === 700) rows.push(row(HEAVY_CUT, url, rangesOf(excludeCharacters(characters, HEAVY_CHARACTERS))));
    }
  }

  const heavy = publishFont(await createFontSubset(HEAVY_CUT, HEAVY_CHARACTERS));
  return [...rows, row(HEAVY_CUT, heavy, rangesOf(HEAVY_CHARACTERS)), row(TITLE_CUT, heavy, rangesOf(LETTERS))];
}

/** Returns the license of each font, which has to be published with it. */
export const fontLicenses = (): { fileName: string; source: Buffer }[] =>
  [...new Set(FONT_CUTS.map((cut) => cut.package))].map((name) => ({
    fileName: `licenses/${name}.txt`,
    source: readFileSync(join(PACKAGES, name, 'LICENSE')),
  }));

/**
 * Returns one uncompressed font file for each weight, with all characters of the game's own texts, or only those in the
 * given source folders.
 */
export async function packFonts(sources = ALL_SOURCES): Promise<File[]> {
  const characters = charactersOf(sources);
  const [title, ...texts] = FONT_CUTS;
  return Promise.all([
    createFontSubset(title!, excludeCharacters(characters, LETTERS), 'truetype'),
    createFontSubset(HEAVY_CUT, HEAVY_CHARACTERS, 'truetype'),
    ...texts.map((cut) => createFontSubset(cut, characters, 'truetype')),
  ]);
}

/**
 * Lists the additional font files for names and chat. Leaves out characters that appear in the game's own texts,
 * because a browser would otherwise load these files to show those texts.
 */
function createRangeRows(publishFont: (file: File) => string): FontRow[] {
  const excluded = charactersOf(ALL_SOURCES);
  const rows: FontRow[] = [];
  for (const cut of FONT_CUTS) {
    const css = readPackage(cut, `${cut.weight}.css`).toString();
    for (const [, name, range] of css.matchAll(NUMBERED_RANGES)) {
      const characters = excludeCharacters(charactersIn(range!), excluded);
      if (!characters) continue;
      const url = publishFont({ name: name!, content: readPackage(cut, `files/${name}.woff2`) });
      rows.push(row(cut, url, rangesOf(characters)));
    }
  }

  // Puts fonts with the same characters next to each other: gzip only finds repetitions that are close together, and the
  // list would be more than twice as large.
  return rows.sort(([, , , characters], [, , , others]) => characters.localeCompare(others));
}

function readPackage(cut: FontCut, file: string): Buffer {
  return readFileSync(join(PACKAGES, cut.package, file));
}

const row = ({ family, weight }: FontCut, url: string, range: string): FontRow => [family, weight, url, range];

/** Creating a font file with fewer characters takes about a second, so the file is cached until the texts change. */
async function createFontSubset(
  cut: FontCut,
  characters: string,
  targetFormat: 'woff2' | 'truetype' = 'woff2',
): Promise<File> {
  const source = `files/${cut.package}-chinese-simplified-${cut.weight}-normal.woff2`;
  const file = join(CACHE, `${hashOf(source + characters)}.${targetFormat}`);
  if (!existsSync(file)) {
    mkdirSync(CACHE, { recursive: true });
    const font = await subset(readPackage(cut, source), characters, { targetFormat });
    // Gets its final name only when it is complete, because another build may look for the file at the same time.
    writeFileSync(`${file}.${process.pid}`, font);
    renameSync(`${file}.${process.pid}`, file);
  }

  return { name: `${cut.family}-${cut.weight}`.toLowerCase(), content: readFileSync(file) };
}

const hashOf = (content: string | Uint8Array) => createHash('sha1').update(content).digest('hex').slice(0, 10);

/** Returns all characters in the given source files, and in those below the given folders, except tests. */
function charactersOf(paths: string[]): string {
  const foundCharacters = new Set(LETTERS);
  for (const path of paths) {
    const sourceFiles = path.endsWith('.ts') ? [''] : readdirSync(path, { recursive: true, encoding: 'utf8' });
    for (const file of sourceFiles.map((name) => join(path, name))) {
      if (!/(?<!\.test)\.ts$/.test(file)) continue;
      for (const char of readFileSync(file, 'utf8')) if (char > '~') foundCharacters.add(char);
    }
  }

  return [...foundCharacters].sort().join('');
}

function excludeCharacters(characters: string, excluded: string): string {
  const excludedSet = new Set(excluded);
  return Array.from(characters)
    .filter((char) => !excludedSet.has(char))
    .join('');
}

/** Returns the characters of a range as written in style sheets, e.g. "U+4E07, U+4E09-4E0B". */
function charactersIn(range: string): string {
  let characters = '';
  for (const [, from, to = from] of range.matchAll(/U\+([\dA-F]+)(?:-([\dA-F]+))?/gi)) {
    const [firstCode, lastCode] = [Number.parseInt(from!, 16), Number.parseInt(to!, 16)];
    for (let code = firstCode; code <= lastCode; code++) characters += String.fromCodePoint(code);
  }
  return characters;
}

/** Writes characters as ranges for style sheets, the reverse of `charactersIn`. */
function rangesOf(characters: string): string {
  const codes = Array.from(characters, (char) => char.codePointAt(0)!).sort((a, b) => a - b);
  const ranges: { first: number; last: number }[] = [];
  for (const code of codes) {
    const currentRange = ranges.at(-1);
    if (currentRange && code === currentRange.last + 1) currentRange.last = code;
    else ranges.push({ first: code, last: code });
  }

  const hex = (code: number) => code.toString(16);

  return ranges
    .map(({ first, last }) => (first === last ? `U+${hex(first)}` : `U+${hex(first)}-${hex(last)}`))
    .join(',');
}
