import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { showForm } from '../../ui/forms/showForm.ts';

/**
 * Whether the player can open the list of scores at this desk. It only exists where several hands are played in a row,
 * in rooms that are only open at some hours of the day.
 */
export function hasDeskRecord(): boolean {
  if (globalData.IsReplaying) return false;

  const room = roomRow(globalData.goldSiteID);
  // A room with exactly 100 has several hands, too, but no list of scores.
  const hasScores = (room?.roomround ?? 0) > 100;
  const isTimeLimited = globalData.isTimeLlimitRoom(room?.Showduration);
  const isAtDesk = globalData.deskStateType <= DeskState.playing;
  return hasScores && isTimeLimited && isAtDesk;
}

/** Opens the list of what all players have won and lost in each hand at this desk. */
export async function openDeskRecord(): Promise<void> {
  const { deskID: desk_id } = globalData;
  if (desk_id <= 0) {
    hub.UiToast.showToast('牌局未开始');
    return;
  }

  const record = await hub.deskService.get_desk_record({ desk_id });
  if (record) showForm('uiGameGoldRecord', record);
}
