import { log } from '../../engine/log.ts';
import { settingHelper } from './SettingHelper.ts';

/** The settings that store the keys of popups that are shown only once. */
type PopupList = 'goldPopUi' | 'clickRoomPopUi' | 'gamePopUi';

/** Whether a popup still has to be shown. One with an empty key (a game without rule pictures) is never shown. */
export function isPopupDue(list: PopupList, key: string | number): boolean {
  if (key === '') return false;

  // Keys are compared as text, so that 4113 and '4113' are the same popup.
  const shownKeys = keysOf(list).map(String);
  return !shownKeys.includes(String(key));
}

export function markPopupShown(list: PopupList, key: string | number): void {
  if (isPopupDue(list, key)) settingHelper[list] = JSON.stringify([...keysOf(list), key]);
}

/** Returns the keys of the popups that were already shown. A list that can't be read counts as empty. */
function keysOf(list: PopupList): unknown[] {
  try {
    const keys = JSON.parse(settingHelper[list]);
    return Array.isArray(keys) ? keys : [];
  } catch (error) {
    log.warn('unreadable list', list, error);
    return [];
  }
}
