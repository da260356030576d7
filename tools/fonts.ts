import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { FontRow } from 'virtual:fonts';
import subset from 'subset-font';
import type { Plugin } from 'vite';

const PACKAGES = 'node_modules/@fontsource';
const CACHE = 'node_modules/.cache/fonts';

interface Cut {
  family: string;
  weight: number;
  package: string;
  /** Where those of its characters stand that come in a file of their own, unless in `FIRST`. */
  first?: string[];
}

const CUTS: Cut[] = [
  { family: 'Title', weight: 400, package: 'zcool-kuaile' },
  { family: 'Text', weight: 500, package: 'noto-sans-sc' },
  // Little is bold before the hall.
  {
    family: 'Text',
    weight: 700,
    package: 'noto-sans-sc',
    first: ['src/hall/start/uiLoginMain.ts', 'src/hall/start/ageMark.ts'],
  },
];

const LETTERS = Array.from({ length: 95 }, (_, i) => String.fromCharCode(32 + i)).join('');

/** Sums are written in the heaviest weight; what else stands beside them borrows the bold one's files. */
const HEAVY: Cut = { family: 'Text', weight: 900, package: 'noto-sans-sc' };
const HEAVY_CHARACTERS = `${LETTERS}×万亿倍番`;

/** In the title font a 0 looks like the character for "mouth": titles write numbers and letters heavily instead. */
const TITLE = CUTS[0]!;

/** File and characters of each numbered range in a package's style sheet. */
const NUMBERED = /url\(\.\/files\/([\w-]+-\d+-\d+-normal)\.woff2\)[^}]*unicode-range: ([^;]+);/g;

/** What the first screens say comes in a file of its own, the rest of the game's texts when one of them is shown. */
const FIRST = ['src/engine', 'src/ui/common', 'src/hall/start'];
const ALL = ['src', 'localhall'];
/** So many of the rows are for what the first screen can't do without: titles and plain text. */
const EARLY = 2;

interface File {
  /** Without an ending. */
  name: string;
  content: Uint8Array;
}

/**
 * Fonts cut to the characters of the game's own texts, as rows in `virtual:fonts`. Names and chat need others:
 * `virtual:fonts/more` has the numbered ranges of the font packages, each of which loads with its first character.
 */
export function fonts(): Plugin {
  let isBuild = false;
  let isTest = false;
  let first: string[] = [];
  /** Fonts that the development server sends, by address. */
  const served = new Map<string, Uint8Array>();
  return {
    name: 'fonts',
    config: (_config, { command, mode }) => {
      isBuild = command === 'build';
      isTest = mode === 'test';
    },
    configureServer: ({ middlewares }) => {
      middlewares.use(({ url = '' }, response, next) => {
        const font = served.get(url.slice(1));
        if (font) response.setHeader('Content-Type', 'font/woff2').end(font);
        else next();
      });
    },
    buildStart() {
      if (!isBuild) return;
      for (const name of new Set(CUTS.map((cut) => cut.package)))
        this.emitFile({
          type: 'asset',
          fileName: `licenses/${name}.txt`,
          source: readFileSync(join(PACKAGES, name, 'LICENSE')),
        });
    },
    resolveId: (id) => (id.startsWith('virtual:fonts') ? `\0${id}` : undefined),
    // They are on their way while the code still is.
    transformIndexHtml: () =>
      first.map((href) => ({
        tag: 'link',
        attrs: { rel: 'preload', as: 'font', type: 'font/woff2', crossorigin: '', href },
      })),
    async load(id) {
      if (!id.startsWith('\0virtual:fonts')) return undefined;
      // Tests draw nothing.
      if (isTest) return 'export default [];';
      const write = ({ name, content }: File) => {
        const fileName = `assets/fonts/${name}-${hashOf(content)}.woff2`;
        if (isBuild) this.emitFile({ type: 'asset', fileName, source: content });
        else served.set(fileName, content);
        return fileName;
      };
      const rows = id.endsWith('more') ? packageRows(write) : await cutRows(write);
      if (!id.endsWith('more')) first = rows.slice(0, EARLY).map(([, , url]) => url);
      return `export default ${JSON.stringify(rows)};`;
    },
  };
}

async function cutRows(write: (file: File) => string): Promise<FontRow[]> {
  const rows: FontRow[] = [];
  for (const isFirst of [true, false]) {
    for (const cut of CUTS) {
      const first = charactersOf(cut.first ?? FIRST);
      const all = isFirst ? first : without(charactersOf(ALL), first);
      const characters = cut === TITLE ? without(all, LETTERS) : all;
      const url = write(await cutFont(cut, characters));
      rows.push(row(cut, url, rangesOf(characters)));
      if (cut.weight === 700) rows.push(row(HEAVY, url, rangesOf(without(characters, HEAVY_CHARACTERS))));
    }
  }
  const heavy = write(await cutFont(HEAVY, HEAVY_CHARACTERS));
  return [...rows, row(HEAVY, heavy, rangesOf(HEAVY_CHARACTERS)), row(TITLE, heavy, rangesOf(LETTERS))];
}

/** The game's own characters are left out: a browser would load these files for them too. */
function packageRows(write: (file: File) => string): FontRow[] {
  const known = charactersOf(ALL);
  const rows: FontRow[] = [];
  for (const cut of CUTS) {
    const css = readPackage(cut, `${cut.weight}.css`).toString();
    for (const [, name, range] of css.matchAll(NUMBERED)) {
      const characters = without(charactersIn(range!), known);
      if (!characters) continue;
      const url = write({ name: name!, content: readPackage(cut, `files/${name}.woff2`) });
      rows.push(row(cut, url, rangesOf(characters)));
    }
  }
  return rows;
}

function readPackage(cut: Cut, file: string): Buffer {
  return readFileSync(join(PACKAGES, cut.package, file));
}

const row = ({ family, weight }: Cut, url: string, range: string): FontRow => [family, weight, url, range];

/** Cutting takes a second a face, so the result is kept until the texts change. */
async function cutFont(cut: Cut, characters: string): Promise<File> {
  const source = `files/${cut.package}-chinese-simplified-${cut.weight}-normal.woff2`;
  const file = join(CACHE, `${hashOf(source + characters)}.woff2`);
  if (!existsSync(file)) {
    mkdirSync(CACHE, { recursive: true });
    const font = await subset(readPackage(cut, source), characters, { targetFormat: 'woff2' });
    // Another build may look for it at the same time.
    writeFileSync(`${file}.${process.pid}`, font);
    renameSync(`${file}.${process.pid}`, file);
  }
  return { name: `${cut.family}-${cut.weight}`.toLowerCase(), content: readFileSync(file) };
}

const hashOf = (content: string | Uint8Array) => createHash('sha1').update(content).digest('hex').slice(0, 10);

/** All characters in these sources and in those below these folders, tests aside. */
function charactersOf(places: string[]): string {
  const found = new Set(LETTERS);
  for (const place of places) {
    const below = place.endsWith('.ts') ? [''] : readdirSync(place, { recursive: true, encoding: 'utf8' });
    for (const file of below.map((name) => join(place, name))) {
      if (!/(?<!\.test)\.ts$/.test(file)) continue;
      for (const char of readFileSync(file, 'utf8')) if (char > '~') found.add(char);
    }
  }
  return [...found].sort().join('');
}

function without(characters: string, known: string): string {
  const out = new Set(known);
  return Array.from(characters)
    .filter((char) => !out.has(char))
    .join('');
}

/** The characters of a range as style sheets write it: "U+4E07, U+4E09-4E0B". */
function charactersIn(range: string): string {
  return Array.from(range.matchAll(/U\+([\dA-F]+)(?:-([\dA-F]+))?/gi), ([, from, to = from]) => {
    const first = Number.parseInt(from!, 16);
    return Array.from({ length: Number.parseInt(to!, 16) - first + 1 }, (_, i) => String.fromCodePoint(first + i));
  })
    .flat()
    .join('');
}

function rangesOf(characters: string): string {
  const codes = Array.from(characters, (char) => char.codePointAt(0)!).sort((a, b) => a - b);
  const ranges: [number, number][] = [];
  for (const code of codes) {
    const last = ranges.at(-1);
    if (last && code === last[1] + 1) last[1] = code;
    else ranges.push([code, code]);
  }
  const hex = (code: number) => code.toString(16);
  return ranges.map(([from, to]) => (from === to ? `U+${hex(from)}` : `U+${hex(from)}-${hex(to)}`)).join(',');
}
