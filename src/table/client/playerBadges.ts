import { globalData } from '../../core/state/GlobalData.ts';
import type { DeskPlayer } from '../../core/state/tableRecords.ts';
import { hub } from '../../hub.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { mjTools } from '../mjTools.ts';
import type { Badge, mjDataBase } from './mjDataBase.ts';

declare module '../../core/state/tableRecords.ts' {
  interface DeskPlayer {
    /** Number of stars of the assistant (a helper character) who plays at this seat, if any. */
    a_star?: number;
  }
}

/**
 * Items that protect players, by seat: a bell prevents a loss, a revive coin lets players without money stay in the
 * game.
 */
interface ProtectionItems {
  bells: number[];
  revivals: number[];
}

/** Badges that are shown next to a player at every table, whatever game is played there. */
export function playerBadges({ bells = [], revivals = [] }: Partial<ProtectionItems>, player: DeskPlayer): Badge[] {
  const { site, a_star: stars, rank, isHost } = player;
  const bellCount = bells[site];
  const revivalCount = revivals[site];
  const badges: Badge[] = [];

  if (rank) badges.push({ words: `第${rank}名`, color: 'gold' });
  if (stars) badges.push({ words: `${stars}星`, color: 'gold' });
  if (bellCount) badges.push({ words: `铃${bellCount}`, art: 'bell-gold' });
  if (revivalCount) badges.push({ words: `复活${revivalCount}`, color: 'jade' });
  if (isHost) badges.push({ words: '主场', color: 'jade' });

  return badges;
}

type PlayerCounts = readonly { user_id: number; count: number }[];

function storeCounts(counts: number[], players: PlayerCounts): void {
  for (const { user_id, count } of players) counts[mjTools.getUidToSiteInGame(user_id)] = count;
  hub.uiManager.get_loaded_ui('UiGameUser')?.showMarks();
}

/** Handles `goldenBellsChanged`: shows how many bells, which prevent a loss, the players have. */
export function handleBells(
  { data }: { data: mjDataBase },
  { players }: { players: { user_id: number; now_buff: number }[] },
): void {
  storeCounts(
    data.bells,
    players.map(({ user_id, now_buff: count }) => ({ user_id, count })),
  );
}

/**
 * Handles `revivalsUsed`: shows how many revive coins the players have, which let players without coins stay in the
 * game. Only some rooms use them.
 */
export function handleRevivals(
  { data }: { data: mjDataBase },
  { players }: { players: { user_id: number; num: number }[] },
): void {
  if (!roomRow(globalData.goldSiteID)?.revive) return;
  storeCounts(
    data.revivals,
    players.map(({ user_id, num: count }) => ({ user_id, count })),
  );
}
