import { hub } from '../../hub.ts';
import { D, rowsOf } from '../config/D.ts';
import { BATTLE_ROOM_GAME } from '../constants/GameScence.ts';
import { state } from './state.ts';

declare module '../config/D.ts' {
  interface Tables {
    godBeastItem: GodBeastItemRow;
    godBeastRoom: GodBeastRoomRow;
  }
}

export interface RoomRuleRow {
  /** The currency that the room is played for, as in the `ruletype` of a `Currency`. */
  ruletype: number;
  roomlve: number;
  /** The balance that a player needs to enter, in the room's currency. */
  mincoins: number;
}

/** The item that a coin room drops and that opens its divine-beast room. */
export interface GodBeastItemRow {
  roomid?: number;
  lootItemId: number;
}

export interface GodBeastRoomRow {
  roomid: number;
  keyItemId: number;
}

/** Whether a room is played for the second currency instead of coins. */
export function isSuibeiRule(roomId = state.goldSiteID): boolean {
  return D.roomRule?.[roomId]?.ruletype === 1;
}

/** Whether the room that the player is entering or has entered last is a battle room. */
export function isSongJingGame(): boolean {
  return state.entergame?.game_id === BATTLE_ROOM_GAME;
}

/** Whether a room is limited to certain hours. `hours` then contains their start and end. */
export function isTimeLlimitRoom(hours?: readonly (number | null | undefined)[] | null): boolean {
  return hours?.length === 2 && hours.every((hour) => hour != null && hour >= 0);
}

/** Whether a room has the special level 9. Players are never moved to such a room automatically. */
export function isLevel9Room(room: { roomlve?: number } | null | undefined): boolean {
  return room?.roomlve === 9;
}

/**
 * Whether the divine-beast room of the current coin room is open. Players enter this special room with an item that
 * they win in the coin room. The result is also stored in the table's data.
 */
export async function get_shenshou_active(): Promise<boolean> {
  const droppedItem = D.godBeastItem[state.goldSiteID];
  if (!droppedItem) return false;

  // The room that this item opens.
  const beastRoom = rowsOf(D.godBeastRoom).findLast((row) => row.keyItemId === droppedItem.lootItemId);

  // The player may be at another table when the response arrives.
  const table = state.gameData;
  const reply = await hub.shenshouService.getShenshouRoomList();
  const isOpen = !!beastRoom && reply?.data?.[beastRoom.roomid]?.active === 1;
  if (table) table.start_currgod_active = isOpen;

  return isOpen;
}
