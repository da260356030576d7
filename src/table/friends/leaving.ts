import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { setText } from '../../ui/kit/elements/basic.ts';

const closeRoom = () => eventMananger.sendEvent(EventName.on_gamebf__closeroom);
const isOwner = () => hub.stateRoomManger.returnBFdata()?.owner_id === globalData.myUid;

/** Whether leaving the friend room now would end it for everybody, or start a vote on ending it. */
export function wouldEndRoom(): boolean {
  const { bfStatus, mySite, IsReplaying } = globalData;
  if (IsReplaying) return false;

  // Once the first hand has begun, a player can only leave if the room ends. Onlookers can always leave.
  const hasSeat = mySite >= 0;
  if (bfStatus === BfStatus.playing) return hasSeat;

  return bfStatus === BfStatus.waiting && isOwner();
}

/** Labels the exit button, depending on whether leaving would end the room. */
export function labelExitButton(button: Node): void {
  setText(button, globalData.isAmongFriends() && wouldEndRoom() ? '解散' : '离开');
}

/** Leaves the friend room, or asks first whether to leave or end it. Finished rooms and replays close at once. */
export function leaveFriendsRoom(): void {
  const { bfStatus, IsReplaying } = globalData;
  if (IsReplaying || bfStatus === BfStatus.over) {
    closeRoom();
    return;
  }

  // The player still has to vote, but may have closed the window with the vote. Requesting the end of the room again
  // reopens that window, so that they can refuse.
  const mustPlayerVote = hub.uiManager.get_loaded_ui('uiBfdismiss')?.awaitsPlayer;
  if (mustPlayerVote) {
    void requestRoomEnd();
    return;
  }

  if (wouldEndRoom()) confirmRoomEnd();
  else confirmLeaving();
}

function confirmLeaving(): void {
  const question = { message: '是否确定返回大厅？', ok: '确定', cancel: '取消' };
  showQuestion(question, () => void withWaitingOverlay(leaveRoom()));
}

async function leaveRoom(): Promise<void> {
  const hasLeft = await hub.stateRoomService.leaveStateRoom({ bf_id: globalData.bfID, exit: 0 });
  if (hasLeft) closeRoom();
}

/**
 * Asks the player whether to end the room. Before the first hand, the owner decides alone. Afterwards, all players
 * vote.
 */
export function confirmRoomEnd(message = '是否确定解散房间并返回大厅？', title = '返回确认'): void {
  showQuestion({ title, message, ok: '确定', cancel: '取消' }, () => void withWaitingOverlay(requestRoomEnd()));
}

const requestRoomEnd = () => hub.stateRoomService.dismissStateRoom({ bf_id: globalData.bfID, opt: 0 });
