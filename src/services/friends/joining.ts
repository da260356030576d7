import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RoomToEnter } from '../../core/state/tableRecords.ts';
import { covered } from '../../core/tools/covered.ts';
import { INSISTING, insist } from '../../core/tools/insist.ts';
import { notOpenYet } from '../../core/tools/notOpenYet.ts';
import { hub } from '../../hub.ts';
import { isShown } from '../rooms/entry.ts';
import { clearbfData, getbfData, wayBack } from './currentRoom.ts';
import { stateRoomService } from './stateRoomService.ts';

declare module '../../core/state/tableRecords.ts' {
  interface RoomToEnter {
    /** Above 0 for who was in the friends room already. */
    user_state?: number;
  }
}

/** Joins the room of that number. True on the way to its table; null when there is none to enter. */
export async function joinRoom(roomNumber: string, id = 0): Promise<boolean | null> {
  const bf_pwd = Number.parseInt(roomNumber, 10);
  const joined = await covered(stateRoomService.joinStateRoom({ bf_id: id, bf_pwd, enter: 0 }), INSISTING);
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

/** Leads back into a room after a login. */
export async function stateReConnected({ desk_id }: { desk_id: number }): Promise<void> {
  // The login wrote the new desk there already; a friends table has the id of its room.
  globalData.deskID = globalData.bfID;
  const goBack = wayBack();
  globalData.deskID = globalData.bfID = desk_id;
  const room = await insist(() => stateRoomService.getStateRoomInfo({ bf_id: desk_id }));
  if (!room) return goBack();
  if (room.ret !== 1) return leave();
  const { game_id, rule, user_num } = room;
  const isOnItsWay = enter({ isNormal: false, bfID: desk_id, game_id, rule, user_num }, goBack);
  if (!isOnItsWay && isShown(game_id)) eventMananger.sendEvent(EventName.on_game_re_coonected);
}

/** As `enter_game_scene`; a game that isn't there leaves the player where he was. */
function enter(room: RoomToEnter & { game_id: number }, goBack: () => void): boolean {
  globalData.entergame = room;
  const isOnItsWay = hub.deskManager.enter_game_scene(room.game_id);
  if (isOnItsWay || isShown(room.game_id)) return isOnItsWay;
  goBack();
  notOpenYet();
  return false;
}

/** The room ended meanwhile: nobody is to stay at its table. */
function leave(): void {
  clearbfData();
  if (hub.scenceManager.isInGamesceen()) eventMananger.sendEvent(EventName.on_gamebf__closeroom);
}
