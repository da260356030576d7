import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { isMatchAnchor } from '../../services/match/records.ts';
import { isWatching } from '../client/mjClientBase.ts';
import type { View } from '../protocol/seats.ts';

/** Tells who sits there. Who only looks on has nobody to meet, and in a tournament nobody knows the others. */
export function openCard(uid: number, view: View): void {
  const { matchID, CurMatchConfig, IsReplaying, isguide, gameClient } = globalData;
  const isForShow = hub.storyGuideHelper.isGuideIng || isguide || IsReplaying || isWatching();
  if (isForShow || gameClient?.showPlayer?.(view)) return;
  if (matchID > 0 && !(CurMatchConfig && isMatchAnchor(CurMatchConfig))) {
    hub.UiToast.showToast('为了比赛公平，暂时无法查看用户信息', 2);
    return;
  }
  const isFull = globalData.getMjconfig()?.table?.hasRecords && matchID <= 0;
  if (isFull) hub.uiManager.getUiFrm('UiGameUserInfo', (form) => form.show({ uid }));
  else hub.uiManager.getUiFrm('uigameuserinfoSimple', (form) => form.show({ uid, idx: view }));
}

/** What the table tells now would lie behind it. */
export function closeCard(): void {
  for (const name of ['UiGameUserInfo', 'uigameuserinfoSimple']) hub.uiManager.HideFrm(name);
}
