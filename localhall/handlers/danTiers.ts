import type { Standing } from '../../src/core/wire/hall/danTiers.ts';
import type { Handlers } from '../handler.ts';
import { own, type Player } from '../Players.ts';

const SEASON = 1;

/** By game id; a game that wasn't played yet is missing. */
const standingsOf = (player?: Player) => (player ? own<Record<number, Standing>>(player, 'danTiers', () => ({})) : {});

/** As after a hand of a ranked game. */
export function setDan(player: Player, gameId: number, dan_id: number, score: number): void {
  standingsOf(player)[gameId] = { season_id: SEASON, dan_id, sort: 0, score };
}

export const handlers: Handlers = {
  // 0 for the player himself.
  117073: ({ hall, player, fields: { uid } }) => {
    const standings = standingsOf(uid ? hall.players.find(uid) : player);
    const grade_list = Object.entries(standings).map(([game, cur_season]) => ({ game_id: Number(game), cur_season }));
    return { cur_season: SEASON, grade_list };
  },

  // The player is alone in it.
  117075: ({ player, fields: { game_id } }) => {
    const { name: nickname, head = '' } = player.user;
    const standing = standingsOf(player)[game_id];
    return { rank_list: standing ? [{ ...standing, nickname, head }] : [] };
  },

  // The first season is still running.
  117076: () => ({ season_list: [] }),

  117079: ({ hall, fields: { game_id, uids } }) => {
    const first = { season_id: SEASON, dan_id: 1, sort: 0, score: 0 };
    const grades = uids.map((uid: number) => [uid, standingsOf(hall.players.find(uid))[game_id] ?? first]);
    return { grade_list: Object.fromEntries(grades) };
  },

  117081: ({ player, fields: { game_id } }) => ({ max_reward_id: standingsOf(player)[game_id]?.dan_id ?? 1 }),
};
