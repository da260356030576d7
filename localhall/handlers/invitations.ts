import type { Handlers } from '../handler.ts';
import { type Player, playerData } from '../Players.ts';

interface Invitations {
  /** User ids of the invited players. */
  uids: number[];
  /** The stages of the reward for inviting new players that this player has claimed. */
  claimed: number[];
}

export const invitationsOf = (player: Player) =>
  playerData<Invitations>(player, 'invitations', () => ({ uids: [], claimed: [] }));

export const handlers: Handlers = {
  // A new player names who invited them. This counts only once, and only for somebody who registered earlier.
  reportInvitation: ({ hall, player, fields: { invite_uid } }) => {
    const host = hall.players.find(invite_uid);
    if (host && host.user_id < player.user_id && !player.more.invitedBy) {
      player.more.invitedBy = invite_uid;
      invitationsOf(host).uids.push(player.user_id);
    }
    return {};
  },
};
