import type { Standing } from '../../src/core/wire/hall/danTiers.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { botName } from '../botNames.ts';
import type { HallServer } from '../HallServer.ts';
import type { Handlers } from '../handler.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { DANS, VQrankConfig } from '../tables/VQrankConfig.ts';
import { VQrankgame } from '../tables/VQrankgame.ts';
import { VQrankReward } from '../tables/VQrankReward.ts';
import { VQseasonConfig } from '../tables/VQseasonConfig.ts';
import { addItems } from './bagItems.ts';

/** Points for a hand that was won, and for one that was lost. */
const [WIN_POINTS, LOSS_POINTS] = [120, -60];
/**
 * The number of bots in the rankings. Tables show the places of the best 100, which players reach with the second level
 * of dans. With fewer bots, even a newcomer would have a place among them.
 */
const BOT_COUNT = 120;
/** How many dans lower each bot is than the one before it. */
const DANS_PER_PLACE = 0.32;
/** The scores of the best bots in the rankings. They have reached the highest dan, in which the score has no limit. */
const TOP_SCORES = [40_000, 28_000, 16_000, 4000];
/** Bots at the tables have one of this many dans, starting with the lowest. */
const BOT_DANS = 16;
/** Dans are numbered from 1. */
const HIGHEST_DAN = VQrankConfig.rows.length;

/** A player's results in a finished season. */
interface EndedSeason {
  season_id: number;
  records: (Standing & Counts & { game_id: number })[];
}
/** The number of hands that a player has played and won. */
interface Counts {
  all: number;
  win: number;
}

/** The current season. The last one in the table never ends. */
const currentSeason = () =>
  Number(VQseasonConfig.rows.findLast(({ beganDate }) => Number(beganDate) <= seconds())?.seasonId ?? 1);

/** A player's dan (rank) in a game, and the points that they have collected towards the next one. */
type DanScore = Pick<Standing, 'dan_id' | 'score'>;

const newStanding = (): Standing => ({ season_id: currentSeason(), dan_id: 1, sort: 0, score: 0 });

/** The player's standings, by game id. Games that they haven't played yet are missing. */
const standingsOf = (player?: Player) =>
  player ? playerData<Record<number, Standing>>(player, 'danTiers', () => ({})) : {};

/** The player's ranked hands of this season, by game id. */
const countsOf = (player: Player) => playerData<Record<number, Counts>>(player, 'danHands', () => ({}));
/** Finished seasons, the newest first. */
const pastSeasons = (player: Player) => playerData<EndedSeason[]>(player, 'danSeasons', () => []);

/** The best standing that the player ever reached, by game id. */
const bestStandingsOf = (player: Player) => playerData<Record<number, Standing>>(player, 'danBests', () => ({}));

/** Stores the player's standing in a game, and remembers it if it is their best one. */
export function setDan(player: Player, gameId: number, dan_id: number, score: number): void {
  const updated = { ...newStanding(), dan_id, score };
  standingsOf(player)[gameId] = updated;
  const bests = bestStandingsOf(player);
  const best = bests[gameId] ?? updated;
  const isHigher = dan_id > best.dan_id || (dan_id === best.dan_id && score > best.score);
  bests[gameId] = isHigher ? updated : best;
}

/** The score that a player needs in a dan (rank) to reach the next one; 0 or negative for the highest dan. */
type NeededScore = (dan: number) => number;

const neededInMahjong: NeededScore = (dan) => VQrankConfig.rows.find(({ Id }) => Id === dan)!.needScore as number;

/**
 * Returns the new dan (rank) and score after a hand. A player who moves up starts with 0 points. A player who moves
 * down starts with half the points that lead back up. Several dans form a level, and lost hands never lead to a lower
 * level. In the first level, players never move down.
 */
export function nextStanding({ dan_id, score }: DanScore, hasWon: boolean, neededScore: NeededScore): DanScore {
  const needed = neededScore(dan_id);
  const updatedScore = score + (hasWon ? WIN_POINTS : LOSS_POINTS);
  const movesUp = needed > 0 && updatedScore >= needed;
  if (movesUp) return { dan_id: dan_id + 1, score: 0 };
  if (updatedScore >= 0) return { dan_id, score: updatedScore };

  // Players in the highest dan keep it as well.
  const isHighest = needed <= 0;
  const isInFirstLevel = dan_id <= DANS;
  const isFirstOfLevel = dan_id % DANS === 1;
  if (isInFirstLevel || isFirstOfLevel || isHighest) return { dan_id, score: 0 };

  const lowerDan = dan_id - 1;
  return { dan_id: lowerDan, score: neededScore(lowerDan) / 2 };
}

const rewardFor = (game: number, dan: number) =>
  Number(VQrankReward.rows.find(({ gameid, danId }) => gameid === game && danId === dan)?.rewardId ?? 0);

/**
 * Updates the players' standings after a hand of a ranked game, and rewards a new dan. Returns the changes by user id.
 */
export function updateStandings(hall: HallServer, game: number, results: { user_id: number; real_score: number }[]) {
  const changes: Record<number, ReturnType<typeof updateStanding>> = {};
  const isRanked = VQrankgame.rows.some(({ gameid }) => gameid === game);
  if (!isRanked) return changes;

  for (const { user_id, real_score } of results) {
    const player = hall.players.find(user_id);
    if (player && real_score) changes[user_id] = updateStanding(hall, player, game, real_score > 0);
  }

  return changes;
}

/** Updates a player's standing after a hand that they have won or lost, and returns how it has changed. */
function updateStanding(hall: HallServer, player: Player, game: number, hasWon: boolean) {
  // The player may have played on past the end of the last season.
  beginSeason(hall, player);

  const before = standingsOf(player)[game] ?? newStanding();
  const old_rank = rankOf(hall, player, game);
  const after = nextStanding(before, hasWon, neededInMahjong);
  setDan(player, game, after.dan_id, after.score);

  const { all, win } = countsOf(player)[game] ?? { all: 0, win: 0 };
  countsOf(player)[game] = { all: all + 1, win: hasWon ? win + 1 : win };

  const hasMovedUp = after.dan_id > before.dan_id;
  const reward_id = hasMovedUp ? rewardFor(game, after.dan_id) : 0;
  if (reward_id) addItems(hall, player, rewardOf(reward_id));

  return { ...changeOf(before, after), old_rank, cur_rank: rankOf(hall, player, game), reward_id };
}

/**
 * Notifies a player who has left the table before the end of the hand that it has taken them to a higher level. All
 * others see this in the settlement.
 */
export function announceNewLevel(hall: HallServer, uid: number, change?: ReturnType<typeof updateStanding>): void {
  // Only the first dan of a level brings a reward.
  if (!change?.reward_id) return;
  hall.push(uid, Hall.danRaised, { ...change, old_sort: change.old_rank + 1, cur_sort: change.cur_rank + 1 });
}

const changeOf = (before: DanScore, after: DanScore) => ({
  old_dan_id: before.dan_id,
  old_score: before.score,
  cur_dan_id: after.dan_id,
  cur_score: after.score,
  change_exp: after.score - before.score,
});

/** The player's place in the ranking, counted from 0; -1 if they haven't played yet. */
const rankOf = (hall: HallServer, player: Player, game: number) => ranking(hall, player, game).place - 1;

/**
 * At the first login or hand of a new season, sends the player their results of the last one, gives the reward and
 * moves them down by one level.
 */
export function beginSeason(hall: HallServer, player: Player): void {
  const records = seasonRecordsOf(hall, player);
  const [best] = records.toSorted((a, b) => b.dan_id - a.dan_id || a.sort - b.sort);
  const cur_season = currentSeason();
  if (!best) return;

  const isSeasonRunning = best.season_id >= cur_season;
  if (isSeasonRunning) return;

  pastSeasons(player).unshift({ season_id: best.season_id, records });
  const new_season = records.map(({ game_id, dan_id }) => moveDownOneLevel(player, game_id, dan_id));

  // The reward is the one for reaching the level in which the player has their best dan.
  const firstDanOfLevel = best.dan_id - ((best.dan_id - 1) % DANS);
  const reward = rewardFor(best.game_id, firstDanOfLevel);
  addItems(hall, player, rewardOf(reward));

  hall.push(player.user_id, Hall.danSeasonEnded, {
    old_season: best.season_id,
    old_dan_id: best.dan_id,
    old_score: best.score,
    old_sort: best.sort,
    cur_season,
    cur_dan_id: standingsOf(player)[best.game_id]!.dan_id,
    cur_score: 0,
    cur_sort: 0,
    reward_data: [reward],
    new_season,
  });
}

/** The player's results in every ranked game since the last season change. */
function seasonRecordsOf(hall: HallServer, player: Player): EndedSeason['records'] {
  return Object.entries(standingsOf(player)).map(([key, standing]) => {
    const game_id = Number(key);
    const { all, win } = countsOf(player)[game_id] ?? { all: 0, win: 0 };
    return { ...standing, game_id, all, win, sort: ranking(hall, player, game_id).place };
  });
}

function moveDownOneLevel(player: Player, game_id: number, old_dan_id: number) {
  const cur_dan_id = Math.max(1, old_dan_id - DANS);
  setDan(player, game_id, cur_dan_id, 0);
  delete countsOf(player)[game_id];
  return { game_id, old_dan_id, cur_dan_id };
}

/**
 * An invented player for the ranking of a game. A higher `index` means a lower dan, but any score, name and portrait.
 */
const rankedBot = (game: number, index: number) => ({
  dan_id: index < TOP_SCORES.length ? HIGHEST_DAN : Math.max(1, HIGHEST_DAN - Math.floor(index * DANS_PER_PLACE)),
  score: TOP_SCORES[index] ?? (index * 137) % 480,
  nickname: botName(game * BOT_COUNT + index),
  head: `art://face-${String((index % 16) + 1).padStart(2, '0')}`,
});

/** The player's standing in a game in this season; undefined if they had none. */
function standingIn(player: Player, game: number, season: number): DanScore | undefined {
  // Players who have already begun the next season have their old standing in `pastSeasons`.
  const past = pastSeasons(player).flatMap(({ records }) => records.filter(({ game_id }) => game_id === game));
  return [standingsOf(player)[game], ...past].find((standing) => standing?.season_id === season);
}

/**
 * The ranking of all players and invented ones by dan (rank) and score, the best first. `place` is the player's own
 * place in it, counted from 1, or 0 if they haven't won or lost a ranked hand of this game yet.
 */
function ranking(hall: HallServer, player: Player, game: number) {
  const entries = Array.from({ length: BOT_COUNT }, (_, index) => ({ uid: 0, ...rankedBot(game, index) }));
  const season = standingsOf(player)[game]?.season_id ?? currentSeason();

  for (const uid of hall.players.ids) {
    const other = hall.players.find(uid)!;
    const standing = standingIn(other, game, season);
    if (!standing) continue;
    const { name: nickname, head = '' } = other.user;
    entries.push({ uid, dan_id: standing.dan_id, score: standing.score, nickname, head });
  }

  entries.sort((a, b) => b.dan_id - a.dan_id || b.score - a.score);
  const place = entries.findIndex(({ uid }) => uid === player.user_id) + 1;
  return { all: entries.map(({ uid, ...entry }) => entry), place };
}

/**
 * The dan of a bot at the table, which is the same in every game. It only depends on the bot's id, so that players
 * recognise a bot they meet again.
 */
export const botDan = (uid: number): number => 1 + (uid % BOT_DANS);

/** The standing of a bot at the table. These bots have no place in the rankings. */
const botStanding = (uid: number): Standing => ({ ...newStanding(), dan_id: botDan(uid) });

/**
 * Returns the standing of a player or bot in a game. A player's place in the ranking, `sort`, isn't stored but
 * determined here.
 */
function rankedStanding(hall: HallServer, uid: number, game: number): Standing {
  const player = hall.players.find(uid);
  if (!player) return botStanding(uid);

  const standing = standingsOf(player)[game];
  return standing ? { ...standing, sort: ranking(hall, player, game).place } : newStanding();
}

/** A bot's standings in all ranked games, in the format of `getDanStandings`. */
const botGrades = (uid: number) =>
  VQrankgame.rows.map(({ gameid }) => ({
    game_id: Number(gameid),
    cur_season: botStanding(uid),
    history_season: botStanding(uid),
  }));

export const handlers: Handlers = {
  // `uid` 0 means the player who sent the request.
  getDanStandings: ({ hall, player, fields: { uid } }) => {
    const target = uid ? hall.players.find(uid) : player;
    if (!target) return { cur_season: currentSeason(), grade_list: botGrades(uid) };

    const grade_list = Object.entries(standingsOf(target)).map(([game, standing]) => ({
      game_id: Number(game),
      cur_season: rankedStanding(hall, target.user_id, Number(game)),
      history_season: bestStandingsOf(target)[Number(game)] ?? standing,
    }));

    return { cur_season: currentSeason(), grade_list };
  },

  getDanRanking: ({ hall, player, fields: { game_id } }) => ({ rank_list: ranking(hall, player, game_id).all }),

  getPastDanSeasons: ({ player }) => ({ season_list: pastSeasons(player) }),

  getDeskDans: ({ hall, fields: { game_id, uids } }) => {
    const grades = uids.map((uid: number) => [uid, rankedStanding(hall, uid, game_id)]);
    return { grade_list: Object.fromEntries(grades) };
  },

  getHighestDanReward: ({ player, fields: { game_id } }) => ({
    max_reward_id: standingsOf(player)[game_id]?.dan_id ?? 1,
  }),
};
