import { AppConfig } from '../../core/config/AppConfig.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RequestFields } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { me } from '../player/me.ts';
import { currentRoom, roomRow } from '../rooms/roomRows.ts';

/** Parameters that describe a situation to the server. Numbers are sent as strings. */
export type Parms = object;

/** The `play_type` of rooms whose activities don't depend on the table. */
const DIVINE_BEASTS = 6;

/**
 * Builds the request for the activities of a scene, with everything that the server has to know about the player's
 * situation.
 */
export async function buildActivityRequest(
  scene_id: number,
  parms: Parms,
): Promise<RequestFields<'getSceneActivities'>> {
  const user = me();
  const parameters: Record<string, unknown> = { current_gold_num: user.gold_bean, hall: 0 };
  const { room_id } = parms as { room_id?: unknown };
  if (room_id !== undefined) Object.assign(parameters, await getSecondCoins(Number(room_id) || 0));
  Object.assign(parameters, parms);
  const room = currentRoom();
  if (room > 0 && globalData.entergame?.play_type !== DIVINE_BEASTS) {
    const row = roomRow(room);
    const table = { current_play_id: row?.playId ?? 0, current_room_level: row?.roomlve ?? 0, room_id: room };
    Object.assign(parameters, table, await getSecondCoins(room));
  }
  for (const [key, value] of Object.entries(parameters)) if (Array.isArray(value)) parameters[key] = value.join();
  return { apk_id: AppConfig.ApkID, scene_id, parameters: numbersToStrings(parameters) };
}

/** Converts numbers to strings, as the server expects them here. */
export function numbersToStrings(parms: Parms): Record<string, string> {
  const texts = Object.entries(parms).map(([key, value]) => [key, typeof value === 'number' ? String(value) : value]);
  return Object.fromEntries(texts);
}

/**
 * Returns the player's amount of the second currency, for rooms that use it. During a hand it is the amount at the
 * table.
 */
async function getSecondCoins(room: number): Promise<{ current_gold2_num?: number }> {
  if (!globalData.isSuibeiRule(room)) return {};
  const count =
    globalData.deskStateType === DeskState.playing
      ? (await hub.deskService.getGoldDeskFC(room, globalData.myUid))?.number
      : hub.userBagManager.getValidItemCountById(globalData.secondGoldID);
  return { current_gold2_num: count ?? 0 };
}
