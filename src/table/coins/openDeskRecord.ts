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
  return (
    (roomround ?? 0) > 100 && globalData.isTimeLlimitRoom(Showduration) && globalData.deskStateType <= DeskState.playing
  );
}

/** Shows what has been won and lost at this desk. */
export async function openDeskRecord(): Promise<void> {
  const { deskID: desk_id } = globalData;
  if (desk_id <= 0) return void hub.UiToast.showToast('牌局未开始');
  const record = await hub.deskService.get_desk_record({ desk_id });
  if (record) hub.uiManager.getUiFrm('uiGameGoldRecord', (form) => form.show(record));
}
