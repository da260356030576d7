import { readdirSync, statSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { build } from 'vite';
import { buildMiniGame } from './miniGame/build.ts';

const MINI_GAME = 'mini-game';

/**
 * Builds the release into a folder, and prints the path and size of that folder. If the first argument is "mini-game",
 * builds the project of a mini-game instead.
 */
export async function main(args: string[]): Promise<void> {
  process.env.NODE_ENV = 'production';
  const isMiniGame = args[0] === MINI_GAME;
  const folder = isMiniGame ? (args[1] ?? 'dist-mini-game') : (args[0] ?? 'dist');
  // If the folder is inside this project, Vite empties it first. Any other folder keeps its old files.
  if (isMiniGame) await buildMiniGame(folder);
  else await build({ logLevel: 'warn', build: { outDir: resolve(folder) } });

  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map((file) => statSync(join(folder, file)))
    .filter((file) => file.isFile());

  const size = files.reduce((sum, file) => sum + file.size, 0);
  console.log(`${resolve(folder)}: ${files.length} files, ${(size / 1024 ** 2).toFixed(1)} MB`);
}
