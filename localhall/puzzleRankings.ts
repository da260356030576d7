import { type RankReward, SettledRanking } from '../src/puzzles/shared/dans.ts';
import { nextSettlement } from '../src/puzzles/shared/settlement.ts';
import type { HallServer } from './HallServer.ts';
import type { Prop } from './handlers/bagItems.ts';
import { sendMail } from './handlers/mails.ts';
import { type Player, playerData, seconds } from './Players.ts';
import { entriesOfPeriod } from './periodEntries.ts';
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

/** A player's best results in a week, and the time of its settlement, in seconds. */
interface Week extends Pick<Results, 'best'> {
  end: number;
}

/** A player's results since the last settlement, and those of the last week in which they took part before. */
interface WeeklyResults extends Week {
  previous?: Week;
}

/** For each kind of ranking, its name in letters and the `rankType` of its rewards. */
const RANKINGS = [
  { kind: BY_SCORE, name: '积分榜', rankType: SettledRanking.score },
  { kind: BY_TIME, name: '竞速榜', rankType: SettledRanking.time },
];

const newWeek = (): Week => ({ end: nextSettlement(SETTLEMENT, seconds()), best: {} });

/** The name under which a player's weekly results are stored. */
const weeklyFeature = ({ feature }: RankedGame) => `${feature}Week`;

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
  const results = playerData<WeeklyResults>(player, weeklyFeature(game), newWeek);
  const { best, end } = results;
  if (end > seconds()) return results;
  // Kept for the other players' places in the settled week, because their rewards may be mailed later.
  Object.assign(results, newWeek(), { previous: { best, end } });
  mailRewards(hall, player, game, end);
  return results;
}

function mailRewards(hall: HallServer, player: Player, game: RankedGame, end: number): void {
  for (const { kind, name, rankType } of RANKINGS) {
    const ownEntry = rankingOfWeek(hall, game, end, kind).find(({ uid }) => uid === player.user_id);
    if (!ownEntry) continue;

    const prop_info = rankReward(game.rewards, rankType, ownEntry.rank);
    if (!prop_info.length) continue;

    const info = `${game.name}${name}已结算，您获得第${ownEntry.rank}名，请查收奖励。`;
    sendMail(hall, player, { title: `${name}奖励`, info, prop_info });
  }
}

/** Returns the ranking of all players and bots for the week that is settled at `end`, best first. */
function rankingOfWeek(hall: HallServer, game: RankedGame, end: number, kind: number) {
  const entries = entriesOfPeriod<Week>(hall, weeklyFeature(game), (week) => week.end === end);
  const players = entries.map(({ uid, entry }) => ({ uid, best: entry.best }));
  return ranking([...game.rivals, ...players], kind);
}

/** Returns this week's ranking of all players and bots, best first. */
export const weeklyRanking = (hall: HallServer, player: Player, game: RankedGame, kind: number) =>
  rankingOfWeek(hall, game, weeklyResults(hall, player, game).end, kind);

/** Stores a result for this week's ranking. Returns whether it is also the player's best one ever. */
export function submitResult(hall: HallServer, player: Player, game: RankedGame, kind: number, result: number) {
  storeBest(weeklyResults(hall, player, game), kind, result);
  return storeBest(game.played(hall, player), kind, result);
}
