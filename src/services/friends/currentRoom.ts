import { BfStatus } from '../../core/state/BfStatus.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { showNoReply } from '../../core/tools/errorMessages.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import type { FriendsRoom } from '../../core/wire/hall/friendsRooms.ts';
import { stateRoomService } from './stateRoomService.ts';

/**
 * Returns the friend room that the player is in or wants to enter, and fetches it if it isn't known yet. Returns null if
 * there is none or the request failed.
 */
export async function getbfData(bfID: number = globalData.bfID): Promise<FriendsRoom | null> {
  const { bfData } = globalData;
  if (!bfID || bfData?.bf_id === bfID) return bfData;

  const response = await retryUntilReply(() => stateRoomService.getStateRoomInfo({ bf_id: bfID }));
  // If the connection dropped, no error is shown, because the next login opens the room.
  if (!response && globalData.loginState) showNoReply();
  return successOrNull(response);
}

/**
 * Called after a friend room was fetched. Stores the room if the player is in it. If the player's room no longer
 * exists, clears the stored data.
 */
export function onRoomInfo(room: FriendsRoom | null, requestedId = room?.bf_id): void {
  const isOwnRoom = !!requestedId && requestedId === globalData.bfID;
  if (!isOwnRoom) return;

  if (room) globalData.storeFriendRoom(room);
  // The result of a room that has just ended still needs the data.
  else if (globalData.bfStatus !== BfStatus.over) globalData.leaveRoom();
}
