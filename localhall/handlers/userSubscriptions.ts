import type { Handlers } from '../handler.ts';
import { type Player, playerData } from '../Players.ts';

/** The kinds of messages that the player allows, as a bit mask. */
const allowed = (player: Player) => playerData(player, 'subscriptions', () => ({ value: 0 }));

export const handlers: Handlers = {
  117052: ({ player }) => allowed(player),

  117053: ({ player, fields }) => {
    allowed(player).value |= fields.value;
    return {};
  },
};
