import type { Handlers } from '../handler.ts';
import { type Player, playerData } from '../Players.ts';

/** The location that the player has sent, and the tutorials they have finished. */
export const hallStateOf = (player: Player) =>
  playerData(player, 'hallManagers', () => ({ position: {} as object, finishType: [] as number[] }));

export const handlers: Handlers = {
  reportLocation: ({ player, fields: { lon, lat, location } }) => {
    hallStateOf(player).position = { lon, lat, location };
    return {};
  },

  getLessonProgress: ({ player }) => ({ finishType: hallStateOf(player).finishType }),
};
