import { existsSync } from 'node:fs';
import type { RequestListener } from 'node:http';
import { networkInterfaces } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';
import { RealClock, setClock } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import { serveMiniGame } from '../testing/miniGame/standIn.ts';
import { HallServer } from './HallServer.ts';

const DEFAULT_PORT = 8360;
/** Folder for the client that is built for the local server. Releases of the client are built into another one. */
const PAGE = 'node_modules/.cache/start';

/**
 * Builds the page and serves it. If a folder is given, serves the page in it instead. If the folder contains a mini-game,
 * the page runs it as its platform would.
 */
export async function main([page]: string[]): Promise<void> {
  // This isn't a release build, so developer switches and `globalThis.hub` are available.
  if (!page) await build({ mode: 'development', logLevel: 'warn', build: { outDir: PAGE, emptyOutDir: true } });
  const isMiniGame = !!page && existsSync(join(page, 'game.json'));
  // As in a real hall, the game begins with a short story, in which new players win a hand.
  process.env.FIRST_LOGIN ??= '1';
  await serve(isMiniGame ? serveMiniGame(page) : (page ?? PAGE));
}

/** Runs the local hall server with the settings from the environment until the process is told to end. */
export async function serve(page: string | RequestListener): Promise<void> {
  log.level = 'info';
  setClock(new RealClock());

  const isShared = process.env.LAN === '1';
  const hall = new HallServer({ page, playersFile: process.env.PLAYERS, isShared });
  hall.players.firstLogin = process.env.FIRST_LOGIN === '1';
  hall.players.firstLevel = Number(process.env.LEVEL) || 1;
  await hall.start(Number(process.env.PORT) || DEFAULT_PORT);
  console.log(`${hall.address}/`);
  if (isShared) {
    for (const address of networkAddresses()) console.log(`http://${address}:${new URL(hall.address).port}/`);
  }

  const end = () => void hall.stop().then(() => process.exit());
  process.once('SIGINT', end).once('SIGTERM', end);
}

/** The addresses at which other devices reach this computer. */
function networkAddresses(): string[] {
  const all = Object.values(networkInterfaces()).flatMap((addresses) => addresses ?? []);
  return all.filter(({ family, internal }) => family === 'IPv4' && !internal).map(({ address }) => address);
}
