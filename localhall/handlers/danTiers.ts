import type { Standing } from '../../src/core/wire/hall/danTiers.ts';
import type { HallServer } from '../HallServer.ts';
import type { Handlers } from '../handler.ts';
import { own, type Player } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { DANS, VQrankConfig } from '../tables/VQrankConfig.ts';
import { VQrankgame } from '../tables/VQrankgame.ts';
import { VQrankReward } from '../tables/VQrankReward.ts';
import { give } from './bagItems.ts';

const SEASON = 3;
/** What a hand brings, and costs. */
const [WON, LOST] = [120, -60];
/** Computer players in the rankings. */
const RIVALS = 40;

const first = (): Standing => ({ season_id: SEASON, dan_id: 1, sort: 0, score: 0 });

/** By game id; a game that wasn't played yet is missing. */
const standingsOf = (player?: Player) => (player ? own<Record<number, Standing>>(player, 'danTiers', () => ({})) : {});

export function setDan(player: Player, gameId: number, dan_id: number, score: number): void {
  standingsOf(player)[gameId] = { ...first(), dan_id, score };
}

const needOf = (dan: number) => VQrankConfig.rows.find(({ Id }) => Id === dan)!.needScore as number;

/** The next dan begins with nothing; a level that was reached is never lost again. */
export function afterHand({ dan_id, score }: Standing, hasWon: boolean): { dan_id: number; score: number } {
  const need = needOf(dan_id);
  const now = score + (hasWon ? WON : LOST);
  if (need > 0 && now >= need) return { dan_id: dan_id + 1, score: 0 };
  if (now >= 0) return { dan_id, score: now };
  const isFirst = dan_id % DANS === 1;
  return isFirst || need < 0 ? { dan_id, score: 0 } : { dan_id: dan_id - 1, score: needOf(dan_id - 1) / 2 };
}

const rewardFor = (game: number, dan: number) =>
  Number(VQrankReward.rows.find(({ gameid, danId }) => gameid === game && danId === dan)?.rewardId ?? 0);

/** Moves the players up and down after a hand of a ranked game, and rewards a new level; by user id what has changed. */
export function rankHand(hall: HallServer, game: number, results: { user_id: number; real_score: number }[]) {
  if (!VQrankgame.rows.some(({ gameid }) => gameid === game)) return {};
  const changes = results.flatMap(({ user_id, real_score }) => {
    const player = hall.players.find(user_id);
    if (!player || !real_score) return [];
    const before = standingsOf(player)[game] ?? first();
    const old_rank = rankOf(player, game);
    const after = afterHand(before, real_score > 0);
    setDan(player, game, after.dan_id, after.score);
    const reward_id = after.dan_id > before.dan_id ? rewardFor(game, after.dan_id) : 0;
    if (reward_id) give(hall, player, rewardOf(reward_id));
    const change = { ...changeOf(before, after), old_rank, cur_rank: rankOf(player, game), reward_id };
    return [[user_id, change]];
  });
  return Object.fromEntries(changes);
}

const changeOf = (before: Standing, after: { dan_id: number; score: number }) => ({
  old_dan_id: before.dan_id,
  old_score: before.score,
  cur_dan_id: after.dan_id,
  cur_score: after.score,
  change_exp: after.score - before.score,
});

/** From 0; -1 for who hasn't played yet. */
const rankOf = (player: Player, game: number) => ranking(player, game).place - 1;

/** The player among the computers, the best first. */
function ranking(player: Player, game: number) {
  const rivals = Array.from({ length: RIVALS }, (_, at) => ({
    dan_id: Math.max(1, 34 - Math.floor(at * 0.8)),
    score: (at * 137) % 480,
    nickname: `雀友${1000 + ((at * 7919 + game) % 9000)}`,
    head: `art://face-${String((at % 16) + 1).padStart(2, '0')}`,
  }));
  const standing = standingsOf(player)[game];
  const { name: nickname, head = '' } = player.user;
  const own = standing && { dan_id: standing.dan_id, score: standing.score, nickname, head };
  const all = own ? [...rivals, own] : rivals;
  all.sort((a, b) => b.dan_id - a.dan_id || b.score - a.score);
  return { all, place: own ? all.indexOf(own) + 1 : 0 };
}

export const handlers: Handlers = {
  // 0 for the player himself.
  117073: ({ hall, player, fields: { uid } }) => {
    const who = uid ? hall.players.find(uid) : player;
    const grade_list = Object.entries(standingsOf(who)).map(([game, standing]) => ({
      game_id: Number(game),
      cur_season: { ...standing, sort: ranking(who!, Number(game)).place },
    }));
    return { cur_season: SEASON, grade_list };
  },

  117075: ({ player, fields: { game_id } }) => ({ rank_list: ranking(player, game_id).all }),

  117076: () => ({
    season_list: [
      {
        season_id: 2,
        records: [
          { game_id: 4041, dan_id: 8, score: 120, sort: 0, all: 63, win: 21 },
          { game_id: 1066, dan_id: 12, score: 300, sort: 37, all: 140, win: 44 },
        ],
      },
      { season_id: 1, records: [] },
    ],
  }),

  117079: ({ hall, fields: { game_id, uids } }) => {
    const grades = uids.map((uid: number) => [uid, standingsOf(hall.players.find(uid))[game_id] ?? first()]);
    return { grade_list: Object.fromEntries(grades) };
  },

  117081: ({ player, fields: { game_id } }) => ({ max_reward_id: standingsOf(player)[game_id]?.dan_id ?? 1 }),
};
