import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { showDanTag } from '../../hall/rooms/dan/danBadge.ts';
import { hub } from '../../hub.ts';

/** Shows a player's dan in the current game. Players who have none yet are shown with the first. */
export async function showDanOf(tag: Node, uid: number, isCurrent: () => boolean): Promise<void> {
  const { gameID } = globalData;
  tag.active = false;
  if (!hub.danManager.danOnOff || !D.VQrankgame[gameID]) return;
  const grades = await hub.danManager.getMyDanDetail(30, uid);
  if (!isCurrent()) return;
  const { dan_id, score } = grades?.find(({ game_id }) => game_id === gameID)?.cur_season ?? { dan_id: 1, score: 0 };
  showDanTag(tag, dan_id, score);
}
