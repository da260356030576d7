import { onOffManager } from './core/config/OnOffManager.ts';
import { globalData } from './core/state/GlobalData.ts';
import { timeTick } from './core/timers/TimeTick.ts';
import { createHallManagers } from './hall/managers/managers.ts';
import { createStart } from './hall/start/start.ts';
import { hub } from './hub.ts';
import { createBridges } from './net/bridges.ts';
import { createNetwork } from './net/network.ts';
import { createActivities } from './services/activity/activities.ts';
import { createDan } from './services/dan/dan.ts';
import { createFriends } from './services/friends/friends.ts';
import { createMatches } from './services/match/matches.ts';
import { createPlayer } from './services/player/player.ts';
import { createRooms } from './services/rooms/rooms.ts';
import { createShop } from './services/shop/shop.ts';
import { addAudio, createInterface } from './ui/interface.ts';

/** Neighbours that are not built yet, each under the name of its instance. */
const standIns = import.meta.glob<Record<string, object>>('./standins/*.ts', { eager: true });

/** Every feature's forms and where their code comes from. */
import.meta.glob(
  ['./ui/**/forms.ts', './services/**/forms.ts', './hall/**/forms.ts', './table/forms.ts', './variants/**/forms.ts'],
  {
    eager: true,
  },
);

/** Creates every single instance in a fixed order, then wakes those that listen or tick in the same order. */
export function boot(): void {
  Object.assign(hub, ...Object.values(standIns));
  const made = {
    ...createInterface(),
    ...createNetwork(),
    ...createBridges(),
    ...createPlayer(),
    ...createRooms(),
    ...createFriends(),
    ...createMatches(),
    ...createDan(),
    ...createShop(),
    ...createActivities(),
    ...createHallManagers(),
    ...createStart(),
  };
  Object.assign(hub, made);
  timeTick.wake();
  globalData.wake();
  onOffManager.wake(globalData);
  for (const instance of Object.values(made) as { wake?(): void }[]) instance.wake?.();
  addAudio();
}
