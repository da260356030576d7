import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';

declare module '../../core/state/tableRecords.ts' {
  interface DeskPlayer {
    /** The player's rank among the best players of this game, or 0 if they aren't one of them. */
    rank?: number;
  }
}

/**
 * How many top places count as the best. The limit is higher for players of the highest dan, which is a player's rank.
 */
const [LAST_SHOWN_RANK, LAST_TOP_DAN_RANK] = [100, 500];

/**
 * Finds out which players are among the best at this game. Returns false if this game has no ranks or they can't be
 * loaded.
 */
export async function loadRanks(): Promise<boolean> {
  const { gameID, deskID, deskPlayers } = globalData;
  if (!hub.danManager.danOnOff || !D.VQrankgame[gameID]) return false;
  const uids = deskPlayers.map(({ uid }) => uid);
  const rankings = await hub.danManager.getDeskPlayerDanInfo(gameID, deskID, uids);
  if (!rankings) return false;
  for (const player of deskPlayers) {
    const { sort: rank = 0, dan_id = 0 } = rankings[player.uid] ?? {};
    const lastShownRank = hub.danManager.isMaxDan(dan_id) ? LAST_TOP_DAN_RANK : LAST_SHOWN_RANK;
    player.rank = rank <= lastShownRank ? rank : 0;
  }
  return true;
}
