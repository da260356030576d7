import { hub } from '../hub.ts';
import { me } from '../services/player/me.ts';
import { enterHall } from './enterHall.ts';
import { openForm, type Shot } from './shots.ts';

/** At this level all of the town is open. */
const LEVEL = 8;

/** Into the hall, with a town that is known. */
export async function enterTown(): Promise<void> {
  await enterHall();
  me().account_level = LEVEL;
  await hub.townBaseManager.townInfo(0);
}

/** A window of the town. */
export const inTown =
  (name: string, ...args: unknown[]): Shot =>
  async () => {
    await enterTown();
    return openForm(name, ...args);
  };
