import { hub } from '../../hub.ts';
import { D, rowsOf } from '../config/D.ts';
import { BATTLE_ROOM_GAME } from '../constants/GameScence.ts';
import { state } from './state.ts';

declare module '../config/D.ts' {
  interface Tables {
    roomRule: RoomRuleRow;
    godBeastItem: GodBeastItemRow;
    godBeastRoom: GodBeastRoomRow;
  }
}

export interface RoomRuleRow {
  /** 1 if the room is played for the second currency. */
  ruletype: number;
  roomlve: number;
  /** The balance that a player needs to enter, in the room's currency. */
  mincoins: number;
}

/** The item that a coin room drops and that opens its divine-beast room. */
export interface GodBeastItemRow {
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

export function isTimeLlimitRoom(hours?: readonly (number | null | undefined)[] | null): boolean {
  return hours?.length === 2 && hours.every((hour) => hour != null && hour >= 0);
}

export function isLevel9Room(room: { roomlve?: number } | null | undefined): boolean {
  return room?.roomlve === 9;
}

/**
 * Whether the divine-beast room of the current coin room is open. Players enter this special room with an item that
 * they win in the coin room. The result is also stored in the table's data.
 */
export async function get_shenshou_active(): Promise<boolean> {
  const keyItem = D.godBeastItem[state.goldSiteID];
  if (!keyItem) return false;

  // The player may be at another table when the response arrives.
  const table = state.gameData;
  const room = rowsOf(D.godBeastRoom).findLast((row) => row.keyItemId === keyItem.lootItemId);
  const reply = await hub.shenshouService.getShenshouRoomList();
  const active = !!room && reply?.data?.[room.roomid]?.active === 1;
  if (table) table.start_currgod_active = active;

  return active;
}
