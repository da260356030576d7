import { D } from '../../../core/config/D.ts';
import { isPopupDue, markPopupShown } from '../../../core/records/popupsShown.ts';
import { hub } from '../../../hub.ts';

declare module '../../../services/friends/invitations.ts' {
  interface GameInfoRow {
    /** 1 if the pages are shown again before the player's first room. */
    click_onoff?: number | null;
  }
}

/**
 * Opens the pages of a game's rules if they haven't been shown yet, and returns true if so. Games with the same pages
 * share this state.
 */
function showOnce(list: 'goldPopUi' | 'clickRoomPopUi', game: number): boolean {
  const key = D.gameInfo[game]?.rule_img?.join('') ?? '';
  if (!isPopupDue(list, key)) return false;
  markPopupShown(list, key);
  hub.uiManager.getUiFrm('uigoldmainpop', (form) => form.show(game));
  return true;
}

/** Shows the rules when the player looks at a game for the first time. */
export const showFirstRule = (game: number): boolean => showOnce('goldPopUi', game);

/** Shows the rules when the player selects a room of the game for the first time. */
export const showClickRule = (game: number): boolean =>
  D.gameInfo[game]?.click_onoff === 1 && showOnce('clickRoomPopUi', game);
