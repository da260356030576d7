/*
 * Builds a tiny project in a temporary folder, changes one drawing, builds again and compares the
 * file names of both outputs. The builds write nothing to disk, so the names come from the result
 * that Vite returns. A separate test encodes pictures in memory and reads their size back.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import sharp from 'sharp';
import { build, type Rolldown } from 'vite';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { sizeOf } from './media.ts';

const drawing = (width: number) => `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="20"></svg>`;

/** A small project that is built with the real configuration. */
const FILES = {
  'index.html': '<script type="module" src="/src/first.ts"></script>',
  'src/first.ts': 'void import("./main.ts");',
  'src/main.ts': 'import { media } from "virtual:media"; console.log(media); void import("./later.ts");',
  'src/later.ts': 'import { folder } from "virtual:media"; console.log(folder);',
  'art/coin.svg': drawing(10),
  'art/tiles/one.svg': drawing(30),
  'sound/click.mp3': 'click',
};

let root: string;

beforeAll(() => {
  root = mkdtempSync(join(tmpdir(), 'media-'));
  for (const [file, content] of Object.entries(FILES)) {
    // The ".." turns the file's path into that of its folder; for `index.html`, this is `root`
    // itself, which `recursive` accepts although it exists.
    mkdirSync(join(root, file, '..'), { recursive: true });
    writeFileSync(join(root, file), content);
  }
});
afterAll(() => rmSync(root, { recursive: true }));

async function builtFiles(): Promise<string[]> {
  const result = await build({
    root,
    configFile: resolve('vite.config.ts'),
    logLevel: 'error',
    build: { write: false },
  });

  return (result as Rolldown.RolldownOutput).output.map(({ fileName }) => fileName);
}

test('a changed drawing gets a new name in the release, and all other files keep theirs', async () => {
  const before = await builtFiles();
  // The width goes from 10 to 11, so the drawing's hash changes, and so does the table in
  // `virtual:media`. The code that contains this table must still keep its file name.
  writeFileSync(join(root, 'art/coin.svg'), drawing(11));

  const after = await builtFiles();
  const isCoin = expect.stringMatching(/^assets\/art\/coin-.+\.svg$/);

  expect(before.filter((file) => !after.includes(file))).toEqual([isCoin]);
  expect(after.filter((file) => !before.includes(file))).toEqual([isCoin]);
  expect(after).toEqual(expect.arrayContaining(['client.js', expect.stringMatching(/^assets\/sound\/click-/)]));
});

// WebP stores the size differently in plain lossy, transparent and lossless files, so each kind
// has its own case.
test.each([
  ['an opaque picture', 1, false],
  ['a transparent picture', 0.5, false],
  ['a lossless picture', 1, true],
])('reads the size of %s in the format WebP', async (_, alpha, lossless) => {
  const background = { r: 200, g: 100, b: 0, alpha };
  const picture = sharp({ create: { width: 30, height: 20, channels: 4, background } });
  expect(await sizeOf('.webp', await picture.webp({ lossless }).toBuffer())).toEqual([30, 20]);
});
