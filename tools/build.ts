import { readdirSync, statSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { build } from 'vite';

/** Builds the release into a folder and prints where it is and how large. */
export async function main([folder = 'dist']: string[]): Promise<void> {
  process.env.NODE_ENV = 'production';
  // Vite empties the folder first, but only inside this project.
  await build({ logLevel: 'warn', build: { outDir: resolve(folder) } });
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map((file) => statSync(join(folder, file)))
    .filter((file) => file.isFile());
  const size = files.reduce((sum, file) => sum + file.size, 0);
  console.log(`${resolve(folder)}: ${files.length} files, ${(size / 1024 ** 2).toFixed(1)} MB`);
}
