import type { Handlers } from '../handler.ts';
import { type Player, playerData } from '../Players.ts';

/** The kinds of messages that the player allows, as a bit mask. */
const subscriptionsOf = (player: Player) => playerData(player, 'subscriptions', () => ({ value: 0 }));

export const handlers: Handlers = {
  getSubscriptions: ({ player }) => subscriptionsOf(player),

  addSubscriptions: ({ player, fields }) => {
    subscriptionsOf(player).value |= fields.value;
    return {};
  },
};
