import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, renameSync, rmSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { build } from 'vite';

const CACHE = 'node_modules/.cache/page';
/** All that a build is made of. */
const SOURCES = ['src', 'localhall', 'art', 'tools', 'index.html', 'vite.config.ts', 'package-lock.json'];
/** Milliseconds after which nobody uses an old build any more. */
const LIFE = 3_600_000;

/** The folder of the built test page; built only when something has changed. */
export async function builtPage(): Promise<string> {
  const folder = join(CACHE, fingerprint());
  if (existsSync(folder)) return folder;
  mkdirSync(CACHE, { recursive: true });
  for (const old of readdirSync(CACHE).map((name) => join(CACHE, name)))
    if (Date.now() - statSync(old).mtimeMs > LIFE) rmSync(old, { recursive: true, force: true });
  // Several may build at once; the first to end wins.
  const own = `${folder}.${process.pid}`;
  await build({ mode: 'development', logLevel: 'warn', build: { outDir: own, emptyOutDir: true } });
  if (existsSync(folder)) rmSync(own, { recursive: true, force: true });
  else renameSync(own, folder);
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

/** Before the tests in a browser, which all use the same build. */
export async function setup(): Promise<void> {
  await builtPage();
}
