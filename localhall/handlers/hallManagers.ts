import type { Handlers } from '../handler.ts';
import { own, type Player } from '../Players.ts';

/** Where the player said he is, and the lessons he has finished. */
export const kept = (player: Player) =>
  own(player, 'hallManagers', () => ({ position: {} as object, finishType: [] as number[] }));

export const handlers: Handlers = {
  123001: ({ player, fields: { lon, lat, location } }) => {
    kept(player).position = { lon, lat, location };
    return {};
  },

  117049: ({ player }) => ({ finishType: kept(player).finishType }),
};
