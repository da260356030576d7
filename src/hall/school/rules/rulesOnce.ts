import { D } from '../../../core/config/D.ts';
import { isPopupDue, markPopupShown } from '../../../core/records/popupsShown.ts';
import { showForm } from '../../../ui/forms/showForm.ts';

declare module '../../../services/friends/invitations.ts' {
  interface GameInfoRow {
    /** If 1, the rule pages are shown again when the player selects a room of the game for the first time. */
    click_onoff?: number | null;
  }
}

/**
 * Opens the pages of a game's rules if they haven't been shown yet, and returns true if so. Games with the same pages
 * share this state.
 */
function showOnce(list: 'goldPopUi' | 'clickRoomPopUi', gameId: number): boolean {
  const pagesKey = D.gameInfo[gameId]?.rule_img?.join('') ?? '';
  if (!isPopupDue(list, pagesKey)) return false;
  markPopupShown(list, pagesKey);
  showForm('uigoldmainpop', gameId);
  return true;
}

/** Shows the rules when the player looks at a game for the first time. */
export const showFirstRule = (gameId: number): boolean => showOnce('goldPopUi', gameId);

/**
 * Shows the rules when the player selects a room of the game for the first time, if this is switched on for the game.
 */
export const showClickRule = (gameId: number): boolean =>
  D.gameInfo[gameId]?.click_onoff === 1 && showOnce('clickRoomPopUi', gameId);
