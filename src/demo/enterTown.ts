import { hub } from '../hub.ts';
import { me } from '../services/player/me.ts';
import type { ShowArgs, WindowName } from '../ui/forms/Forms.ts';
import { enterHall } from './enterHall.ts';
import { openForm, type Shot } from './shots.ts';

/** An account level that is high enough for the whole town to be open. */
const LEVEL = 8;

/** Opens the hall and loads the player's town. */
export async function enterTown(): Promise<void> {
  await enterHall();
  me().account_level = LEVEL;
  await hub.townBaseManager.townInfo(0);
}

/** Returns a function that opens a window of the town. */
export const inTown =
  <Name extends WindowName>(name: Name, ...args: ShowArgs<Name>): Shot =>
  async () => {
    await enterTown();
    return openForm(name, ...args);
  };
