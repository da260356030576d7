import { readdirSync, statSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { build } from 'vite';

/** Builds the release into a folder, and prints the path and size of that folder. */
export async function main([folder = 'dist']: string[]): Promise<void> {
  process.env.NODE_ENV = 'production';
  // If the folder is inside this project, Vite empties it first. Any other folder keeps its old files.
  await build({ logLevel: 'warn', build: { outDir: resolve(folder) } });

  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map((file) => statSync(join(folder, file)))
    .filter((file) => file.isFile());

  const size = files.reduce((sum, file) => sum + file.size, 0);
  console.log(`${resolve(folder)}: ${files.length} files, ${(size / 1024 ** 2).toFixed(1)} MB`);
}
