import { PlayType } from '../../../../core/constants/PlayType.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { notOpenYet } from '../../../../core/tools/notOpenYet.ts';
import type { AssistantData } from '../../../../core/wire/hall/assistants.ts';
import { hub } from '../../../../hub.ts';
import { roomRow, toEnter } from '../../../../services/rooms/roomRows.ts';
import { assistantService } from '../service/assistantService.ts';

/** Leads the player to the table at which she plays. */
export async function watch({ a_id, room_id, desk_id }: AssistantData): Promise<void> {
  const row = roomRow(room_id);
  if (!row || !globalData.getMjconfig(row.gameid)) return notOpenYet();
  if (!(await assistantService.watchAssistant(a_id, room_id))) return;
  // She may have gone on to another desk since the record was read; now she stays.
  const now = await assistantService.getAssistantInfo({ a_type: 1, assistant_id: a_id });
  globalData.entergame = { ...toEnter(row), isNormal: false, play_type: PlayType.WATCHING, a_id };
  globalData.deskID = now?.assistant_arr[0]?.desk_id ?? desk_id;
  if (hub.deskManager.enter_game_scene(row.gameid)) return;
  // Whoever seems to sit at a desk can't go to another one.
  globalData.deskID = 0;
  await assistantService.liveWatchAssistant(room_id);
}
