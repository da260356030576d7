import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, renameSync, rmSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { build } from 'vite';
import { buildMiniGame } from './miniGame/build.ts';

const CACHE = 'node_modules/.cache/builds';
/** Everything that a build depends on. */
const SOURCES = ['src', 'localhall', 'art', 'sound', 'tools', 'index.html', 'vite.config.ts', 'package-lock.json'];
/** Builds older than this, in milliseconds, are no longer in use and can be deleted. */
const MAX_AGE = 3_600_000;

/** Returns the folder of the built test page. */
export const buildTestPage = (): Promise<string> =>
  buildIfChanged('page', (outDir) =>
    build({ mode: 'development', logLevel: 'warn', build: { outDir, emptyOutDir: true } }),
  );

/** Returns the folder of a mini-game that is built for tests, too. `serveMiniGame` runs it in a browser. */
export const buildTestMiniGame = (): Promise<string> =>
  buildIfChanged('mini-game', (folder) => buildMiniGame(folder, 'development'));

/** Returns the folder of a build. Only builds it again if something has changed. */
async function buildIfChanged(name: string, build: (folder: string) => Promise<unknown>): Promise<string> {
  const cache = join(CACHE, name);
  const folder = join(cache, fingerprint());
  if (existsSync(folder)) return folder;

  mkdirSync(cache, { recursive: true });
  for (const oldBuild of readdirSync(cache).map((name) => join(cache, name)))
    if (Date.now() - statSync(oldBuild).mtimeMs > MAX_AGE) rmSync(oldBuild, { recursive: true, force: true });

  // Several processes may build at once; the first one to finish wins.
  const ownFolder = `${folder}.${process.pid}`;
  await build(ownFolder);
  if (existsSync(folder)) rmSync(ownFolder, { recursive: true, force: true });
  else renameSync(ownFolder, folder);

  return folder;
}

function fingerprint(): string {
  const hash = createHash('sha1');
  for (const source of SOURCES) {
    const files = statSync(source).isDirectory() ? readdirSync(source, { recursive: true, encoding: 'utf8' }) : [''];
    for (const file of files.sort()) {
      const { mtimeMs, size } = statSync(join(source, file));
      hash.update(`${source}/${file} ${mtimeMs} ${size}\n`);
    }
  }

  return hash.digest('hex').slice(0, 16);
}

/** Runs before the tests in a browser, which all use the same build. */
export async function setup(): Promise<void> {
  await buildTestPage();
}
