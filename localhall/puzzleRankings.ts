import { type RankReward, SettledRanking } from '../src/puzzles/shared/dans.ts';
import { nextSettlement } from '../src/puzzles/shared/settlement.ts';
import type { HallServer } from './HallServer.ts';
import type { Prop } from './handlers/bagItems.ts';
import { sendMail } from './handlers/mails.ts';
import { type Player, playerData, seconds } from './Players.ts';
import { BY_SCORE, BY_TIME, type Results, ranking, storeBest, type Tower } from './puzzleResults.ts';
import { propsOf } from './rewards.ts';
import { BANDS } from './tables/RankrewardConfig.ts';
import { SETTLEMENT } from './tables/ResetConfig.ts';

/** A puzzle game with a ranking by points and one by time, which are settled every week. */
export interface RankedGame extends Pick<Tower, 'played' | 'rivals'> {
  /** The name under which the players' results are stored. */
  feature: string;
  /** The game's name in the letters that contain the rewards. */
  name: string;
  rewards: readonly RankReward[];
}

/** A player's best results since the last settlement, and the time of the next one, in seconds. */
interface WeeklyResults extends Pick<Results, 'best'> {
  end: number;
}

/** For each kind of ranking, its name in letters and the `rankType` of its rewards. */
const RANKINGS = [
  { kind: BY_SCORE, name: '积分榜', rankType: SettledRanking.score },
  { kind: BY_TIME, name: '竞速榜', rankType: SettledRanking.time },
];

const newWeek = (): WeeklyResults => ({ end: nextSettlement(SETTLEMENT, seconds()), best: {} });

/** Returns the reward for a place in a ranking. The list is empty if the place is too low. */
export function rankReward(rewards: readonly RankReward[], rankType: number, rank: number): Prop[] {
  const band = BANDS.findIndex((last) => rank <= last);
  const row = rewards.filter((reward) => reward.rankType === rankType)[band];
  return propsOf(row?.itemId, row?.itemCount);
}

/**
 * Returns the player's best results since the last settlement. The first call after a settlement mails the rewards for
 * the week in which the player last took part.
 */
export function weeklyResults(hall: HallServer, player: Player, game: RankedGame): WeeklyResults {
  const results = playerData(player, `${game.feature}Week`, newWeek);
  if (results.end > seconds()) return results;
  const settled = { ...results };
  Object.assign(results, newWeek());
  mailRewards(hall, player, game, settled);
  return results;
}

function mailRewards(hall: HallServer, player: Player, game: RankedGame, { best }: WeeklyResults): void {
  for (const { kind, name, rankType } of RANKINGS) {
    const ownEntry = rankingWith(player, game, best, kind).find(({ uid }) => uid === player.user_id);
    if (!ownEntry) continue;

    const prop_info = rankReward(game.rewards, rankType, ownEntry.rank);
    if (!prop_info.length) continue;

    const info = `${game.name}${name}已结算，您获得第${ownEntry.rank}名，请查收奖励。`;
    sendMail(hall, player, { title: `${name}奖励`, info, prop_info });
  }
}

const rankingWith = ({ user_id: uid }: Player, { rivals }: RankedGame, best: Results['best'], kind: number) =>
  ranking([...rivals, { uid, best }], kind);

/** Returns this week's ranking of the player and the bots, best first. */
export const weeklyRanking = (hall: HallServer, player: Player, game: RankedGame, kind: number) =>
  rankingWith(player, game, weeklyResults(hall, player, game).best, kind);

/** Stores a result for this week's ranking. Returns whether it is also the player's best one ever. */
export function submitResult(hall: HallServer, player: Player, game: RankedGame, kind: number, result: number) {
  storeBest(weeklyResults(hall, player, game), kind, result);
  return storeBest(game.played(hall, player), kind, result);
}
