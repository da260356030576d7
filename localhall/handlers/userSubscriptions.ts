import type { Handlers } from '../handler.ts';
import { type Player, playerData } from '../Players.ts';

/** The kinds of messages that the player allows, as a bit mask. */
const subscriptionsOf = (player: Player) => playerData(player, 'subscriptions', () => ({ value: 0 }));

export const handlers: Handlers = {
  117052: ({ player }) => subscriptionsOf(player),

  117053: ({ player, fields }) => {
    subscriptionsOf(player).value |= fields.value;
    return {};
  },
};
