/*
 * Compares the files in `art` with the source code and checks the content of the SVG drawings.
 * Folders are relative, so the tests must run from the project's root.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join, parse } from 'node:path/posix';
import { expect, test } from 'vitest';

const filesOf = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => file.replaceAll('\\', '/'));

test('every picture whose complete name appears in the source code exists', () => {
  // Drops the extension: `tiles/op-hu.svg` becomes `tiles/op-hu`, as the code writes it.
  const drawn = new Set(filesOf('art').map((file) => join(parse(file).dir, parse(file).name)));
  const missing = ['src', 'localhall'].flatMap((folder) =>
    filesOf(folder)
      .filter((file) => /(?<!\.test|\.shots)\.ts$/.test(file))
      .flatMap((file) => {
        const source = readFileSync(join(folder, file), 'utf8');
        // Finds only names in single quotes, so template strings are passed over, as are icons
        // that start with a hyphen.
        const names = source.matchAll(/(?:'art:\/\/|\bfigure\('|\bicon: '(?!-))([\w/-]+)'/g);
        return [...names].map(([, name]) => name!).filter((name) => !drawn.has(name));
      }),
  );
  // Comparing with an empty list makes a failure show the missing names.
  expect(missing).toEqual([]);
});

test('no drawing uses pathLength, which is ignored when drawings are converted for the mini-game', () => {
  const drawings = filesOf('art').filter((file) => file.endsWith('.svg'));
  expect(drawings.filter((file) => readFileSync(join('art', file), 'utf8').includes('pathLength'))).toEqual([]);
});
