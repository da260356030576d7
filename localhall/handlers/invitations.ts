import type { Handlers } from '../handler.ts';
import { type Player, playerData } from '../Players.ts';
import { addTaskCounts } from './tasks.ts';

interface Invitations {
  /** User ids of the invited players. */
  uids: number[];
  /** The stages of the reward for inviting new players that this player has claimed. */
  claimed: number[];
}

export const invitationsOf = (player: Player) =>
  playerData<Invitations>(player, 'invitations', () => ({ uids: [], claimed: [] }));

export const handlers: Handlers = {
  // Called when a new player reports who has invited them. This only counts once, and only if the inviting player
  // registered before the new one.
  reportInvitation: ({ hall, player, fields: { invite_uid } }) => {
    const host = hall.players.find(invite_uid);
    if (host && host.user_id < player.user_id && !player.more.invitedBy) {
      player.more.invitedBy = invite_uid;
      invitationsOf(host).uids.push(player.user_id);
      // Updates the red dots, because the host may now have a reward to claim. For an absent host, this would count as a
      // visit.
      if (hall.isOnline(invite_uid)) addTaskCounts(hall, host, {});
    }
    return {};
  },
};
