import { AppConfig } from '../../core/config/AppConfig.ts';
import { PlayType } from '../../core/constants/PlayType.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RequestFields } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { me } from '../player/me.ts';
import { balanceIn, currentRoom, roomRow, usesCoins } from '../rooms/roomRows.ts';

/** Parameters of a request for activities that describe the player's situation. Numbers are sent as strings. */
export type Parms = object;

/**
 * Builds the request for the activities of a scene, with everything that the server has to know about the player's
 * situation.
 */
export async function buildActivityRequest(
  scene_id: number,
  parms: Parms,
): Promise<RequestFields<'getSceneActivities'>> {
  const { gold_bean: coins } = me();
  const { room_id: requestedRoom } = parms as { room_id?: unknown };
  const isAboutRoom = requestedRoom !== undefined;
  const secondCoins = isAboutRoom ? await getSecondCoins(Number(requestedRoom) || 0) : {};
  const requestedParms = { current_gold_num: coins, hall: 0, ...secondCoins, ...parms };

  // If the player is at a table, the table's parameters replace those of the caller.
  const tableParms = await describeTable();
  const parameters = listsToStrings({ ...requestedParms, ...tableParms });
  return { apk_id: AppConfig.ApkID, scene_id, parameters: numbersToStrings(parameters) };
}

/**
 * Describes the coin table that the player is at. Returns an empty object elsewhere, and in the divine beasts game,
 * where activities don't depend on the table.
 */
async function describeTable(): Promise<object> {
  const room_id = currentRoom();
  const isInBeastGame = globalData.entergame?.play_type === PlayType.DIVINE_BEASTS;
  if (room_id <= 0 || isInBeastGame) return {};

  const row = roomRow(room_id);
  const secondCoins = await getSecondCoins(room_id);
  return { current_play_id: row?.playId ?? 0, current_room_level: row?.roomlve ?? 0, room_id, ...secondCoins };
}

/** Joins the items of lists with commas. */
function listsToStrings(parms: Parms): Parms {
  const texts = Object.entries(parms).map(([key, value]) => [key, Array.isArray(value) ? value.join() : value]);
  return Object.fromEntries(texts);
}

/** Converts numbers to strings, as the server expects them in requests for activities. */
export function numbersToStrings(parms: Parms): Record<string, string> {
  const texts = Object.entries(parms).map(([key, value]) => [key, typeof value === 'number' ? String(value) : value]);
  return Object.fromEntries(texts);
}

/**
 * Returns how much of the room's currency the player has, unless the room is played for coins. During a hand it is the
 * amount at the table.
 */
async function getSecondCoins(room: number): Promise<{ current_gold2_num?: number }> {
  if (usesCoins(room)) return {};

  if (globalData.deskStateType === DeskState.playing) {
    const response = await hub.deskService.getGoldDeskFC(room, globalData.myUid);
    return { current_gold2_num: response?.number ?? 0 };
  }

  return { current_gold2_num: balanceIn(room) };
}
