import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';

/**
 * True only at desks where several hands are played, in rooms that are only available at some hours of the day. A
 * replay has no desk.
 */
export function hasDeskRecord(): boolean {
  if (globalData.IsReplaying) return false;
  const { roomround, Showduration } = roomRow(globalData.goldSiteID) ?? {};
  const hasSeveralHands = (roomround ?? 0) > 100;
  const isAtDesk = globalData.deskStateType <= DeskState.playing;
  return hasSeveralHands && globalData.isTimeLlimitRoom(Showduration) && isAtDesk;
}

/** Shows what has been won and lost at this desk. */
export async function openDeskRecord(): Promise<void> {
  const { deskID: desk_id } = globalData;
  if (desk_id <= 0) {
    hub.UiToast.showToast('牌局未开始');
    return;
  }
  const record = await hub.deskService.get_desk_record({ desk_id });
  if (record) hub.uiManager.getUiFrm('uiGameGoldRecord', (form) => form.show(record));
}
