import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RoomToEnter } from '../../core/state/tableRecords.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { MAX_COVER_SECONDS, retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { showNotOpenYet } from '../../core/tools/showNotOpenYet.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { FriendsRoom } from '../../core/wire/hall/friendsRooms.ts';
import { hub } from '../../hub.ts';
import { isTableShown } from '../rooms/entry.ts';
import { getbfData } from './currentRoom.ts';
import { stateRoomService } from './stateRoomService.ts';

declare module '../../core/state/tableRecords.ts' {
  interface RoomToEnter {
    /** Above 0 if the player was already in the friend room when they asked to join it, or if its game has started. */
    user_state?: number;
  }
}

/**
 * Joins the friend room with this number. Returns true if the player is now on the way to its table, false if no table
 * opens, or null if there is no room to enter.
 */
export const joinRoom = (roomNumber: string, id = 0): Promise<boolean | null> =>
  withWaitingOverlay(joinAndEnter(Number.parseInt(roomNumber, 10), id), MAX_COVER_SECONDS);

async function joinAndEnter(bf_pwd: number, bf_id: number): Promise<boolean | null> {
  const joinedRoom = await stateRoomService.joinStateRoom({ bf_id, bf_pwd, enter: 0 });
  if (!joinedRoom) return null;

  const { bf_id: bfID, game_id, rule, user_state } = joinedRoom;
  const room = await getbfData(bfID);
  if (!room) return null;

  const wasInRoom = user_state > 0;
  return enterGame({ isNormal: !wasInRoom, bfID, game_id, rule, user_state, user_num: room.user_num }, room);
}

/** Takes the player back to their friend room after a login. A friend room and its desk have the same ID. */
export async function stateReConnected({ desk_id }: { desk_id: number }): Promise<void> {
  const room = await retryUntilReply(() => stateRoomService.getStateRoomInfo({ bf_id: desk_id }));
  if (!room) return;

  const hasEnded = !successOrNull(room);
  if (hasEnded) return leaveTable();

  const { game_id, rule, user_num } = room;
  const isEntering = enterGame({ isNormal: false, bfID: desk_id, game_id, rule, user_num }, room);
  if (!isEntering && isTableShown(game_id)) eventMananger.sendEvent(EventName.on_game_re_coonected);
}

/** Opens the table of the friend room. If the game isn't available, the player stays where they were. */
function enterGame(entry: RoomToEnter & { bfID: number; game_id: number }, room: FriendsRoom): boolean {
  const isAvailable = !!globalData.getMjconfig(entry.game_id);
  if (!isAvailable) {
    showNotOpenYet();
    return false;
  }

  globalData.chooseRoom(entry);
  globalData.storeFriendRoom(room);
  return hub.deskManager.enter_game_scene(entry.game_id);
}

/**
 * Called after a reconnect if the friend room has ended. The player must leave its table, unless the result has arrived
 * there meanwhile.
 */
function leaveTable(): void {
  if (globalData.bfStatus === BfStatus.over) return;
  globalData.leaveRoom();
  if (hub.scenceManager.isInGamesceen()) eventMananger.sendEvent(EventName.on_gamebf__closeroom);
}
