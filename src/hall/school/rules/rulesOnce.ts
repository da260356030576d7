import { D } from '../../../core/config/D.ts';
import { isPopupDue, markPopupShown } from '../../../core/records/popupsShown.ts';
import { hub } from '../../../hub.ts';

declare module '../../../services/friends/invitations.ts' {
  interface GameInfoRow {
    /** 1 shows the pages also before the player's first room. */
    click_onoff?: number | null;
  }
}

/** True when the pages of a game's rules open; games with the same pages share them. */
function showOnce(list: 'goldPopUi' | 'clickRoomPopUi', game: number): boolean {
  const key = D.gameInfo[game]?.rule_img?.join('') ?? '';
  if (!isPopupDue(list, key)) return false;
  markPopupShown(list, key);
  hub.uiManager.getUiFrm('uigoldmainpop', (form) => form.show(game));
  return true;
}

/** When the player looks at a game for the first time. */
export const showFirstRule = (game: number): boolean => showOnce('goldPopUi', game);

/** When he chooses a room of it for the first time. */
export const showClickRule = (game: number): boolean =>
  D.gameInfo[game]?.click_onoff === 1 && showOnce('clickRoomPopUi', game);
