import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import subset from 'subset-font';
import type { Plugin } from 'vite';

const PACKAGES = 'node_modules/@fontsource';
const CACHE = 'node_modules/.cache/fonts';

interface Cut {
  family: string;
  weight: number;
  package: string;
  /** Only these characters, where just some texts use the face. */
  only?: string;
}

const CUTS: Cut[] = [
  { family: 'Title', weight: 400, package: 'zcool-kuaile' },
  { family: 'Text', weight: 500, package: 'noto-sans-sc' },
  { family: 'Text', weight: 700, package: 'noto-sans-sc' },
  { family: 'Text', weight: 900, package: 'noto-sans-sc', only: '0123456789+-×.,%万亿倍番' },
];

/** What the first screens say; the rest of the game's texts come in a second file a face, when one of them is shown. */
const FIRST = ['src/engine', 'src/ui/common', 'src/hall/start'];
const ALL = ['src', 'localhall'];

interface File {
  name: string;
  content: Uint8Array;
}

/**
 * Fonts cut to the characters of the game's own texts, as CSS text in `virtual:fonts`. Names and chat need others:
 * `virtual:fonts/more` has the numbered ranges of the font packages, each of which loads with its first character.
 */
export function fonts(): Plugin {
  let building = false;
  return {
    name: 'fonts',
    config: (_config, { command }) => {
      building = command === 'build';
    },
    resolveId: (id) => (id.startsWith('virtual:fonts') ? `\0${id}` : undefined),
    async load(id) {
      if (!id.startsWith('\0virtual:fonts')) return undefined;
      // Tests draw nothing.
      if (!building) return 'export default "";';
      const write = ({ name, content }: File) => {
        this.emitFile({ type: 'asset', fileName: `fonts/${name}`, source: content });
        return `fonts/${name}`;
      };
      const css = id.endsWith('more') ? CUTS.flatMap((cut) => packageRules(cut, write)) : await cutRules(write);
      return `export default ${JSON.stringify(css.join('\n'))};`;
    },
  };
}

async function cutRules(write: (file: File) => string): Promise<string[]> {
  const first = charactersOf(FIRST);
  const later = [...charactersOf(ALL)].filter((char) => !first.includes(char)).join('');
  const rules: string[] = [];
  for (const cut of CUTS) {
    for (const characters of cut.only ? [cut.only] : [first, later]) {
      if (characters) rules.push(rule(cut, write(await cutFont(cut, characters)), rangesOf(characters)));
    }
  }
  return rules;
}

function packageRules(cut: Cut, write: (file: File) => string): string[] {
  if (cut.only) return [];
  const folder = join(PACKAGES, cut.package);
  const css = readFileSync(join(folder, `${cut.weight}.css`), 'utf8');
  const numbered = css.matchAll(/url\(\.\/files\/([\w-]+-\d+-\d+-normal\.woff2)\)[^}]*unicode-range: ([^;]+);/g);
  return Array.from(numbered, ([, name, range]) =>
    rule(cut, write({ name: name!, content: readFileSync(join(folder, 'files', name!)) }), range!),
  );
}

function rule({ family, weight }: Cut, url: string, range: string): string {
  return `@font-face{font-family:${family};font-weight:${weight};src:url(${url}) format("woff2");unicode-range:${range}}`;
}

/** Cutting takes a second a face, so the result is kept until the texts change. */
async function cutFont(cut: Cut, characters: string): Promise<File> {
  const source = join(PACKAGES, cut.package, 'files', `${cut.package}-chinese-simplified-${cut.weight}-normal.woff2`);
  const key = createHash('sha1')
    .update(source + characters)
    .digest('hex')
    .slice(0, 10);
  const name = `${cut.family}-${cut.weight}-${key}.woff2`.toLowerCase();
  const file = join(CACHE, name);
  if (!existsSync(file)) {
    mkdirSync(CACHE, { recursive: true });
    writeFileSync(file, await subset(readFileSync(source), characters, { targetFormat: 'woff2' }));
  }
  return { name, content: readFileSync(file) };
}

/** All characters in the sources below these folders, tests aside. */
function charactersOf(folders: string[]): string {
  const found = new Set<string>();
  for (let code = 32; code < 127; code++) found.add(String.fromCharCode(code));
  for (const folder of folders) {
    if (!existsSync(folder)) continue;
    for (const file of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
      if (!/(?<!\.test)\.ts$/.test(file)) continue;
      for (const char of readFileSync(join(folder, file), 'utf8')) if (char > '~') found.add(char);
    }
  }
  return [...found].sort().join('');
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
