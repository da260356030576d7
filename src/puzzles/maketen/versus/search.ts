import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { showErrorCode, showNoReply } from '../../../core/tools/errorMessages.ts';
import { successOrNull, successOrShowFailure } from '../../../core/tools/replies.ts';
import { hub } from '../../../hub.ts';
import { signInAgain } from '../../../net/login/signInAgain.ts';
import { DeskError, deskService } from '../../../services/rooms/deskService.ts';
import { showForm } from '../../../ui/forms/showForm.ts';

/** Counts the player's searches, so that the response to a canceled one is ignored. */
let currentSearchId = 0;
let isRunning = false;

export const isSearching = (): boolean => isRunning;

/** Called when the search ends, for example because an opponent was found. */
export function endSearch(): void {
  currentSearchId++;
  isRunning = false;
}

/** Requests an opponent, who is then announced by a push message. */
export async function searchOpponent(use_item_id: number[] = []): Promise<void> {
  const searchId = ++currentSearchId;
  isRunning = true;
  globalData.startSearch();

  const { room_id = 0, anchorId } = globalData.entergame ?? {};
  eventMananger.sendEvent(EventName.gold_match_game);

  const response = await deskService.c10ttlbeginGold({ room_id, target_anchor: anchorId, use_item_id });
  const isCanceled = searchId !== currentSearchId;
  if (isCanceled) return;

  if (!response) await withdrawSearch();
  else if (!successOrNull(response)) handleRefusal(response.err_id);
}

function handleRefusal(errorId: number | undefined): void {
  if (errorId === DeskError.AT_A_DESK) {
    void hub.scenceManager.enter_hall(leaveForDesk);
    return;
  }

  if (errorId === DeskError.NOT_ENOUGH) hub.UiToast.showToast('体力不足', 2);
  else showErrorCode(errorId);
  leaveSearch();
}

/** Cancels the search for an opponent when it isn't known whether the server is still searching. */
export async function withdrawSearch(): Promise<void> {
  const response = await deskService.c10ttlexitGold();
  // If the connection is down, the next login takes the player to the right place.
  const isConnected = globalData.netState && globalData.loginState;
  if (!isConnected) return;
  if (response?.err_id === DeskError.DESK_FOUND) return leaveForDesk();

  showNoReply();
  leaveSearch();
}

/** Called when the player cancels the search. If an opponent has already been found, the match takes place anyway. */
export async function cancelSearch(): Promise<void> {
  const response = await deskService.c10ttlexitGold();
  if (response?.err_id === DeskError.DESK_FOUND) hub.UiToast.showToast('匹配已成功，请等待游戏进行');
  else if (successOrShowFailure(response)) leaveSearch();
}

/** Returns to the page of the endless game if it is open, otherwise to the start screen of the make-ten game. */
function leaveSearch(): void {
  endSearch();

  const endless = hub.uiManager.get_loaded_ui('c10ttlEndlessMatching');
  if (endless?.node.active) {
    endless.on_cancel_match();
    return;
  }

  hub.uiManager.HideFrm('c10ttlMatching');
  showForm('c10ttlStart');
}

/** Ends the search and logs in again, because the login takes players to the table where they are expected. */
export function leaveForDesk(): void {
  endSearch();
  signInAgain();
}
