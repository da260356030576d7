import type { TenRanked, TenSeason } from '../../src/core/wire/hall/makeTenPages.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { SettledRanking } from '../../src/puzzles/shared/dans.ts';
import { DAY } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import type { Handlers } from '../handler.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { entriesOfPeriod } from '../periodEntries.ts';
import { rankReward } from '../puzzleRankings.ts';
import { CSrankConfig } from '../tables/CSrankConfig.ts';
import { RankrewardConfig } from '../tables/RankrewardConfig.ts';
import { DANS } from '../tables/VQrankConfig.ts';
import { addAndShowItems } from './bagItems.ts';
import { botDan, nextStanding } from './danTiers.ts';

/** A player's standing in a season of the ranked make-ten games. */
interface Standing {
  season: number;
  dan: number;
  score: number;
}

/** A player's current standing. */
interface Dan extends Standing {
  /** The result of the last season, until the player has received it. */
  ended?: TenSeason;
  /** The player's final standing in the last season in which they took part before this one. */
  previous?: Standing;
}

/** The name under which a player's standing is stored. */
const FEATURE = 'makeTenDan';
/** When the first season of ranked make-ten games began, as a timestamp in seconds. */
const FIRST_SEASON = Date.UTC(2026, 0, 5) / 1000;
const SEASON_TIME = 28 * DAY;
const FIRST_RIVAL = 100_001;
const RIVAL_COUNT = 30;

/** The number of the current season, counted from 1. */
const currentSeason = () => Math.floor((seconds() - FIRST_SEASON) / SEASON_TIME) + 1;

/** Dans are numbered from 1. */
const HIGHEST_DAN = CSrankConfig.rows.length;

/**
 * The dan (rank) of a bot. In the ranking, the bots with the lowest ids are the best players. Their dans range from the
 * highest to the second lowest.
 */
function rivalDan(uid: number): number {
  const place = uid - FIRST_RIVAL;
  const isInRanking = place >= 0 && place < RIVAL_COUNT;
  return isInRanking ? HIGHEST_DAN - Math.floor(1.2 * place) : botDan(uid);
}

/** The score that a player needs in a dan (rank) to reach the next one; 0 for the highest dan. */
const neededScore = (dan: number) => CSrankConfig.rows.find(({ Id }) => Id === dan)!.Need_Score as number;

/** The player's current standing. */
export function danOf(hall: HallServer, player: Player): Dan {
  const season = currentSeason();
  const standing = playerData<Dan>(player, FEATURE, () => ({ season, dan: 1, score: 0 }));
  if (standing.season !== season) beginSeason(hall, player, standing, season);
  return standing;
}

/**
 * Moves the player down by one level, and keeps the last season's result unless they were in the lowest dan without any
 * points.
 */
function beginSeason(hall: HallServer, player: Player, standing: Dan, season: number): void {
  const { season: old_season, dan: old_dan_id, score: old_score } = standing;
  const old_sort = rankingOf(hall, old_season).find(({ user_id }) => user_id === player.user_id)!.rank;
  const cur_dan_id = Math.max(1, old_dan_id - DANS);
  // Kept for the other players' places in that season, because they may be determined later.
  const previous = { season: old_season, dan: old_dan_id, score: old_score };
  Object.assign(standing, { season, dan: cur_dan_id, score: 0, previous });

  const hasResult = old_dan_id > 1 || old_score > 0;
  if (!hasResult) return;

  standing.ended = {
    status: 1,
    old_season,
    old_dan_id,
    old_score,
    old_sort,
    cur_season: season,
    cur_dan_id,
    cur_score: 0,
    cur_sort: 0,
  };
}

/** The ranking of all players and bots in a season, the best first. */
function rankingOf(hall: HallServer, season: number): TenRanked[] {
  const rivals = Array.from({ length: RIVAL_COUNT }, (_, index) => {
    const uid = FIRST_RIVAL + index;
    return { user_id: uid, grade: rivalDan(uid), all_score: 15 * (RIVAL_COUNT - index) };
  });

  const standings = entriesOfPeriod<Standing>(hall, FEATURE, (standing) => standing.season === season);
  const players = standings.map(({ uid, entry }) => ({ user_id: uid, grade: entry.dan, all_score: entry.score }));

  return [...rivals, ...players]
    .sort((a, b) => b.grade - a.grade || b.all_score - a.all_score)
    .map((entry, index) => ({ ...entry, rank: index + 1 }));
}

/** Updates the players' standings after a game, and notifies those whose standing has changed. */
export function updateMakeTenRanks(hall: HallServer, people: readonly Player[], winner: number): void {
  for (const player of people) {
    const standing = danOf(hall, player);
    const { dan: old_dan_id, score: old_score } = standing;
    const hasWon = player.user_id === winner;
    const before = { dan_id: old_dan_id, score: old_score };
    const { dan_id: cur_dan_id, score: cur_score } = nextStanding(before, hasWon, neededScore);
    if (cur_dan_id === old_dan_id && cur_score === old_score) continue;
    Object.assign(standing, { dan: cur_dan_id, score: cur_score });
    hall.push(player.user_id, Hall.makeTenDanChanged, { old_dan_id, old_score, cur_dan_id, cur_score });
  }
}

export const handlers: Handlers = {
  getMakeTenDan: ({ hall, fields: { other_uid } }) => {
    const player = hall.players.find(other_uid);
    const { dan, score } = player ? danOf(hall, player) : { dan: rivalDan(other_uid), score: 0 };
    return { cur_dan_id: dan, cur_score: score };
  },

  // Ignored: points are only given for games that the server has seen.
  addMakeTenDanScore: () => ({}),

  getMakeTenDanRanking: ({ hall, player, fields: { rank_max } }) => {
    const ranked = rankingOf(hall, danOf(hall, player).season);
    return {
      rank_list: ranked.slice(0, rank_max),
      user_rank: ranked.find(({ user_id }) => user_id === player.user_id)!,
    };
  },

  getMakeTenSeasonResult: ({ hall, player }) => {
    const standing = danOf(hall, player);
    const { ended } = standing;
    if (!ended) return { status: 0 };
    delete standing.ended;
    addAndShowItems(hall, player, rankReward(RankrewardConfig.rows, SettledRanking.season, ended.old_sort));
    return ended;
  },

  getMakeTenSeason: () => ({
    season_id: currentSeason(),
    season_end_time: FIRST_SEASON + currentSeason() * SEASON_TIME,
  }),
};
