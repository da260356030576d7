import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { covered } from '../../core/tools/covered.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { ask } from '../../net/ask.ts';
import { setText } from '../../ui/kit/elements/basic.ts';

const close = () => eventMananger.sendEvent(EventName.on_gamebf__closeroom);
const isOwner = () => hub.stateRoomManger.returnBFdata()?.owner_id === globalData.myUid;

/** Whether leaving now ends the room for everybody, or asks the others to end it. */
export function endsRoom(): boolean {
  const { bfStatus, mySite, IsReplaying } = globalData;
  if (IsReplaying) return false;
  return bfStatus === BfStatus.playing ? mySite >= 0 : bfStatus === BfStatus.waiting && isOwner();
}

/** Labels a button with what leaving means. */
export function nameWayOut(button: Node): void {
  setText(button, globalData.isAmongFriends() && endsRoom() ? '解散' : '离开');
}

/** Leaves the friend room. A room that has ended and a replay close at once. */
export function leaveFriendsRoom(): void {
  const { bfStatus, IsReplaying } = globalData;
  if (IsReplaying || bfStatus === BfStatus.over) close();
  // A player who has closed the vote gets it back, and may still refuse.
  else if (hub.uiManager.get_loaded_ui('uiBfdismiss')?.awaitsPlayer) void requestEnd();
  else if (endsRoom()) askToEnd();
  else ask({ message: '是否确定返回大厅？', ok: '确定', cancel: '取消' }, () => void covered(leave()));
}

async function leave(): Promise<void> {
  if (await hub.stateRoomService.leaveStateRoom({ bf_id: globalData.bfID, exit: 0 })) close();
}

/** Before the first hand, the owner decides alone; afterwards, all players vote. */
export function askToEnd(message = '是否确定解散房间并返回大厅？', title = '返回确认'): void {
  ask({ title, message, ok: '确定', cancel: '取消' }, () => void covered(requestEnd()));
}

const requestEnd = () => hub.stateRoomService.dismissStateRoom({ bf_id: globalData.bfID, opt: 0 });
