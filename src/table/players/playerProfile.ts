import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { isMatchAnchor } from '../../services/match/records.ts';
import type { UserData } from '../../services/player/UserData.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { isWatching } from '../client/mjClientBase.ts';
import type { View } from '../protocol/seats.ts';

/**
 * Opens the profile of a player at the table, but not in replays, lessons and watched games. To keep tournaments fair,
 * profiles open only in those that are held by a streamer.
 */
export function openProfile(uid: number, view: View): void {
  const { matchID, CurMatchConfig, IsReplaying, isguide, gameClient } = globalData;
  const isInLesson = hub.storyGuideHelper.isGuideIng || isguide;
  if (isInLesson || IsReplaying || isWatching()) return;

  // Some games have a profile of their own.
  const isShownByGame = gameClient?.showPlayer?.(view);
  if (isShownByGame) return;

  const isTournament = matchID > 0;
  const isStreamerTournament = !!CurMatchConfig && isMatchAnchor(CurMatchConfig);
  if (isTournament && !isStreamerTournament) {
    hub.UiToast.showToast('为了比赛公平，暂时无法查看用户信息', 2);
    return;
  }

  const hasFullProfile = globalData.getMjconfig()?.table?.hasRecords && !isTournament;
  if (hasFullProfile) showForm('UiGameUserInfo', { uid });
  else showForm('uigameuserinfoSimple', { uid, idx: view });
}

/** Closes the profile, because it would cover what the table shows next. */
export function closeProfile(): void {
  hideWindows('UiGameUserInfo', 'uigameuserinfoSimple');
}

/** Returns a player's name. The server gives bots a name for the table, which isn't the one in their data. */
export function nameAtTable({ uid, name }: UserData): string {
  const botName = globalData.getIsAIByUid(uid) && globalData.getPlayerByUID(uid)?.nick;
  return botName || name || '';
}
