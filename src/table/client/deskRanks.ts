import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';

declare module '../../core/state/tableRecords.ts' {
  interface DeskPlayer {
    /** The player's place in the ranking of this game, or 0 if it is too low to be shown. */
    rank?: number;
  }
}

/**
 * The lowest places in a game's ranking that are still shown next to a player. The second number applies to players who
 * have reached the highest dan (skill level).
 */
const [LAST_SHOWN_RANK, LAST_TOP_DAN_RANK] = [100, 500];

/**
 * Loads the places of all players at the desk in the ranking of this game. Returns false if the game has no ranking or
 * it can't be loaded.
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
