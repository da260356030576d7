import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';

declare module '../../core/state/tableRecords.ts' {
  interface DeskPlayer {
    /** His place among the best at this game; 0 when he isn't one of them. */
    rank?: number;
  }
}

/** How many are among the best: more of those who have the highest dan. */
const [BEST, BEST_OF_ALL] = [100, 500];

/** Finds out who of the players is famous for this game. False where there is nothing to be told. */
export async function learnRanks(): Promise<boolean> {
  const { gameID, deskID, deskPlayers } = globalData;
  if (!hub.danManager.danOnOff || !D.VQrankgame[gameID]) return false;
  const uids = deskPlayers.map(({ uid }) => uid);
  const grades = await hub.danManager.getDeskPlayerDanInfo(gameID, deskID, uids);
  for (const player of grades ? deskPlayers : []) {
    const { sort = 0, dan_id = 0 } = grades![player.uid] ?? {};
    player.rank = sort <= (hub.danManager.isMaxDan(dan_id) ? BEST_OF_ALL : BEST) ? sort : 0;
  }
  return !!grades;
}
