import { PlayType } from '../../../../core/constants/PlayType.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { showNotOpenYet } from '../../../../core/tools/showNotOpenYet.ts';
import type { AssistantData } from '../../../../core/wire/hall/assistants.ts';
import { hub } from '../../../../hub.ts';
import { roomRow, roomToEnter } from '../../../../services/rooms/roomRows.ts';
import { assistantService } from '../service/assistantService.ts';

/** The `a_type` of requests that name an assistant by her user id (`a_id`) instead of her kind. */
const BY_USER_ID = 1;

/** Takes the player to the table where the assistant is playing. */
export async function watchAssistant({ a_id, room_id, desk_id }: AssistantData): Promise<void> {
  const row = roomRow(room_id);
  if (!row || !globalData.getMjconfig(row.gameid)) return showNotOpenYet();

  const isAccepted = await assistantService.watchAssistant(a_id, room_id);
  if (!isAccepted) return;

  // The assistant may have moved to another desk since `desk_id` was fetched. Now that she is watched, she stays there.
  const latest = await assistantService.getAssistantInfo({ a_type: BY_USER_ID, assistant_id: a_id });
  globalData.chooseRoom({ ...roomToEnter(row), isNormal: false, play_type: PlayType.WATCHING, a_id });

  const isTableOpening = hub.deskManager.enter_game_scene(row.gameid);
  if (isTableOpening) globalData.sitDown(latest?.assistant_arr[0]?.desk_id ?? desk_id);
  // The table can't be opened, so tell the server that the player isn't watching.
  else await assistantService.liveWatchAssistant(room_id);
}
