import { build } from 'vite';
import { RealClock, useClock } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import { HallServer } from './HallServer.ts';

const DEFAULT_PORT = 8360;

/** Builds the page and serves it; a folder given as argument is served as it is instead. */
export async function main([page]: string[]): Promise<void> {
  log.level = 'info';
  useClock(new RealClock());
  // Not a release: developer switches and `globalThis.hub` are there.
  if (!page) await build({ mode: 'development', logLevel: 'warn' });
  const hall = new HallServer({ page, playersFile: process.env.PLAYERS });
  hall.players.firstLogin = process.env.FIRST_LOGIN === '1';
  hall.players.firstLevel = Number(process.env.LEVEL) || 1;
  await hall.start(Number(process.env.PORT) || DEFAULT_PORT);
  console.log(`${hall.address}/`);
  const end = () => void hall.stop().then(() => process.exit());
  process.once('SIGINT', end).once('SIGTERM', end);
}
