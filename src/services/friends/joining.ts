import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RoomToEnter } from '../../core/state/tableRecords.ts';
import { INSISTING, retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { showNotOpenYet } from '../../core/tools/showNotOpenYet.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { hub } from '../../hub.ts';
import { isShown } from '../rooms/entry.ts';
import { clearbfData, getbfData, wayBack } from './currentRoom.ts';
import { stateRoomService } from './stateRoomService.ts';

declare module '../../core/state/tableRecords.ts' {
  interface RoomToEnter {
    /** Above 0 if the player was already in the friend room. */
    user_state?: number;
  }
}

/**
 * Joins the room with this number. Returns true if the player is now on the way to its table, or null if there is no
 * room to enter.
 */
export async function joinRoom(roomNumber: string, id = 0): Promise<boolean | null> {
  const bf_pwd = Number.parseInt(roomNumber, 10);
  const joined = await withWaitingOverlay(stateRoomService.joinStateRoom({ bf_id: id, bf_pwd, enter: 0 }), INSISTING);
  if (!joined) return null;
  const goBack = wayBack();
  const { bf_id: bfID, game_id, rule, user_state } = joined;
  globalData.bfID = bfID;
  const room = await getbfData();
  if (room)
    return enter({ isNormal: !(user_state > 0), bfID, game_id, rule, user_state, user_num: room.user_num }, goBack);
  goBack();
  return null;
}

/** Takes the player back to their room after a login. */
export async function stateReConnected({ desk_id }: { desk_id: number }): Promise<void> {
  // The login has already put the new desk here. Restore the old one, which has the ID of its room, before `wayBack`
  // saves it.
  globalData.deskID = globalData.bfID;
  const goBack = wayBack();
  globalData.deskID = globalData.bfID = desk_id;
  const room = await retryUntilReply(() => stateRoomService.getStateRoomInfo({ bf_id: desk_id }));
  if (!room) return goBack();
  if (room.ret !== 1) return leave();
  const { game_id, rule, user_num } = room;
  const isEntering = enter({ isNormal: false, bfID: desk_id, game_id, rule, user_num }, goBack);
  if (!isEntering && isShown(game_id)) eventMananger.sendEvent(EventName.on_game_re_coonected);
}

/** Like `enter_game_scene`, but if the game isn't available, the player stays where they were. */
function enter(room: RoomToEnter & { game_id: number }, goBack: () => void): boolean {
  globalData.entergame = room;
  const isEntering = hub.deskManager.enter_game_scene(room.game_id);
  if (isEntering || isShown(room.game_id)) return isEntering;
  goBack();
  showNotOpenYet();
  return false;
}

/** The room has ended meanwhile, so the player must leave its table. */
function leave(): void {
  clearbfData();
  if (hub.scenceManager.isInGamesceen()) eventMananger.sendEvent(EventName.on_gamebf__closeroom);
}
