import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { showDanTag } from '../../hall/rooms/dan/danBadge.ts';
import { hub } from '../../hub.ts';

/** How long a player's standings are cached, in seconds. */
const MAX_AGE = 30;
const FIRST_DAN = { dan_id: 1, score: 0 };

/** Shows a player's dan (rank) in the current game. Players who don't have a dan yet are shown with the lowest one. */
export async function showDanOf(tag: Node, uid: number, isCurrent: () => boolean): Promise<void> {
  const { gameID } = globalData;
  tag.active = false;

  const hasGameDans = hub.danManager.danOnOff && !!D.VQrankgame[gameID];
  if (!hasGameDans) return;

  const standings = await hub.danManager.getMyDanDetail(MAX_AGE, uid);
  if (!isCurrent()) return;

  const standing = standings?.find(({ game_id }) => game_id === gameID);
  const { dan_id, score } = standing?.cur_season ?? FIRST_DAN;
  showDanTag(tag, dan_id, score);
}
