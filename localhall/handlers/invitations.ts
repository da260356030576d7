import type { Handlers } from '../handler.ts';
import { own, type Player } from '../Players.ts';

interface Invitations {
  /** Those who came. */
  uids: number[];
  /** The stages whose reward was taken. */
  claimed: number[];
}

export const invitationsOf = (player: Player) =>
  own<Invitations>(player, 'invitations', () => ({ uids: [], claimed: [] }));

export const handlers: Handlers = {
  // A new player names who has brought him: one who was here before him, and only once.
  108009: ({ hall, player, fields: { invite_uid } }) => {
    const host = hall.players.find(invite_uid);
    if (host && host.user_id < player.user_id && !player.more.invitedBy) {
      player.more.invitedBy = invite_uid;
      invitationsOf(host).uids.push(player.user_id);
    }
    return {};
  },
};
