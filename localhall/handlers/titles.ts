/*
 * Marks a title as seen and answers with the player's titles, or changes the title worn.
 */
import { type Handlers, refuse } from '../handler.ts';
import { PlayerError } from '../tables/playerErrors.ts';
import { markDressSeen, titlesOf } from './bagItems.ts';

export const handlers: Handlers = {
  markTitleSeen: ({ player, fields }) => {
    markDressSeen(player, fields.title_id);
    return titlesOf(player);
  },

  changeTitle: ({ player, fields: { title_id } }) => {
    // Players can wear only titles from their own list.
    if (!titlesOf(player).all_title_id.includes(title_id)) return refuse(PlayerError.NO_SUCH_TITLE);
    player.user.title = title_id;
    return {};
  },
};
