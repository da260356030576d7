import { mjxxl_prop_id } from '../../src/puzzles/elimination/mjxxl_prop_id.ts';
import type { HallServer } from '../HallServer.ts';
import type { Handlers } from '../handler.ts';
import { type Player, playerData } from '../Players.ts';
import { type RankedGame, submitResult, weeklyRanking } from '../puzzleRankings.ts';
import { BY_TIME, createRivals, NEW_BEST, NOT_BETTER, type Results, type Tower } from '../puzzleResults.ts';
import { xxlLevel } from '../tables/xxlLevel.ts';
import { xxlRank } from '../tables/xxlRank.ts';
import { addItems } from './bagItems.ts';

/** The `settle_type` of a game that the player has won. */
const WON = 1;
/** The props with which a new player starts the elimination game. */
const FIRST_PROPS = [mjxxl_prop_id.exchange, mjxxl_prop_id.undo].map((prop_id) => ({ prop_id, prop_num: 3 }));
const RIVALS = createRivals((place) => ({
  floor: 1 + (place % 5) * 2,
  best: { 1: 3400 - 380 * place, 2: 140 + 35 * place },
}));

/** The player's progress and best results in the elimination game. Gives a new player the first props. */
const played = (hall: HallServer, player: Player): Results =>
  playerData<Results>(player, 'elimination', () => {
    addItems(hall, player, FIRST_PROPS);
    return { floor: 1, best: {} };
  });

export const eliminationTower: Tower = { feature: 'elimination', played, rivals: RIVALS, rewards: xxlLevel.rows };

export const eliminationRankings: RankedGame = {
  feature: 'elimination',
  name: '麻将消消乐',
  played,
  rivals: RIVALS,
  rewards: xxlRank.rows,
};

export const handlers: Handlers = {
  // In the elimination game's race against time, a result only counts if the player has won.
  submitEliminationResult: ({ hall, player, fields: { rank_type, score, settle_type } }) => {
    const isCounted = rank_type !== BY_TIME || settle_type === WON;
    const isNewBest = isCounted && submitResult(hall, player, eliminationRankings, rank_type, score);
    return { is_new: isNewBest ? NEW_BEST : NOT_BETTER };
  },

  getEliminationRanking: ({ hall, player, fields: { rank_type, rank_max } }) => {
    const { user_id } = player;
    const ranked = weeklyRanking(hall, player, eliminationRankings, rank_type);
    const rank_list = ranked.map(({ uid, ...placed }) => ({ user_id: uid, ...placed }));
    const ownEntry = rank_list.find((placed) => placed.user_id === user_id);
    return { rank_list: rank_list.slice(0, rank_max), user_rank: ownEntry ?? { rank: 0, user_id, score: 0 } };
  },
};
