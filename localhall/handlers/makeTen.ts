import { GAME_ID } from '../../src/core/constants/GAME_ID.ts';
import { c10_prop_id } from '../../src/puzzles/maketen/c10_prop_id.ts';
import { STAMINA } from '../../src/puzzles/shared/propIds.ts';
import type { HallServer } from '../HallServer.ts';
import type { Handlers } from '../handler.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { type RankedGame, submitResult, weeklyRanking } from '../puzzleRankings.ts';
import { BY_TIME, createRivals, NEW_BEST, NOT_BETTER, type Results, type Tower } from '../puzzleResults.ts';
import { csclearanceConfig } from '../tables/csclearanceConfig.ts';
import { PROP_ITEMS } from '../tables/itemList.maketenProps.ts';
import { levelConfig } from '../tables/levelConfig.ts';
import { RankrewardConfig } from '../tables/RankrewardConfig.ts';
import { strengthConfig } from '../tables/strengthConfig.ts';
import { addItems, countOf, type Prop } from './bagItems.ts';

interface Played extends Results {
  /** Since when the player has been regaining the next point of stamina, as a timestamp in seconds. */
  since: number;
  /** How many times each prop was used since the last game was paid for. */
  uses: Record<number, number>;
}

/** How long it takes to regain one point of stamina, in seconds. */
const STAMINA_INTERVAL = 300;
/** The props with which a new player starts the make-ten game. */
const FIRST_PROP_IDS = [
  c10_prop_id.exchange,
  c10_prop_id.tip,
  c10_prop_id.look,
  ...Object.keys(PROP_ITEMS).map(Number),
];
const FIRST_PROPS = FIRST_PROP_IDS.map((prop_id) => ({ prop_id, prop_num: 3 }));
/**
 * The results of the bots. Points and times match: the best bot takes about three seconds for each pair, and the last
 * one eight.
 */
const RIVALS = createRivals((place) => ({
  floor: 17 - 2 * place,
  best: { 1: 17_600 - 1800 * place, 2: 150 + 45 * place },
}));

const maxStamina = () => strengthConfig.rows.find(({ game_id }) => game_id === GAME_ID.c10ttl)!.max;

/** The player's progress and best results in the make-ten game. Gives a new player props and full stamina. */
function played(hall: HallServer, player: Player): Played {
  return playerData<Played>(player, 'makeTen', () => {
    addItems(hall, player, [{ prop_id: STAMINA, prop_num: maxStamina() - countOf(player, STAMINA) }, ...FIRST_PROPS]);
    return { since: seconds(), floor: 1, uses: {}, best: {} };
  });
}

/** Adds the stamina gained since the last call. Returns when the next point comes, or 0 if the stamina is full. */
function recoverStamina(hall: HallServer, player: Player): number {
  const progress = played(hall, player);
  const missing = maxStamina() - countOf(player, STAMINA);
  // The player regains one point in each interval. Below 0 if the clock was set back.
  const elapsedIntervals = Math.floor((seconds() - progress.since) / STAMINA_INTERVAL);
  const gained = Math.min(elapsedIntervals, missing);
  if (gained > 0) addItems(hall, player, [{ prop_id: STAMINA, prop_num: gained }]);

  const isFull = elapsedIntervals >= missing;
  if (isFull) {
    progress.since = seconds();
    return 0;
  }

  // The time that has passed in the current interval counts towards the next point.
  progress.since += Math.max(0, elapsedIntervals) * STAMINA_INTERVAL;
  return progress.since + STAMINA_INTERVAL;
}

/** Counts the props that the player uses. Paying for a new game with stamina resets the counts. */
function countUses(hall: HallServer, player: Player, props: readonly Prop[]): void {
  const progress = played(hall, player);
  for (const { prop_id, prop_num } of props) {
    if (prop_id === STAMINA) progress.uses = {};
    else progress.uses[prop_id] = (progress.uses[prop_id] ?? 0) + prop_num;
  }
}

export const makeTenTower: Tower = { feature: 'makeTen', played, rivals: RIVALS, rewards: csclearanceConfig.rows };

export const makeTenRankings: RankedGame = {
  feature: 'makeTen',
  name: '凑十',
  played,
  rivals: RIVALS,
  rewards: RankrewardConfig.rows,
};

export const events: PlayerEvents = {
  using: (hall, player, props) => {
    if (props.some(({ prop_id }) => prop_id === STAMINA)) recoverStamina(hall, player);
  },
  used: countUses,
};

export const handlers: Handlers = {
  reportPuzzlePropAdvert: ({ hall, player, fields: { prop_id } }) => {
    countUses(hall, player, [{ prop_id, prop_num: 1 }]);
    return {};
  },

  canUsePuzzleProp: ({ hall, player, fields: { prop_id, room_id } }) => {
    const limit = levelConfig.rows.find(({ levelId }) => levelId === room_id)?.upperlimit?.[prop_id];
    const uses = played(hall, player).uses[prop_id] ?? 0;
    return { flag: limit === undefined || uses < limit ? 1 : 0 };
  },

  getStamina: ({ hall, player }) => {
    const add_energy_time = recoverStamina(hall, player);
    return { energy_num: countOf(player, STAMINA), add_energy_time };
  },

  submitMakeTenResult: ({ hall, player, fields: { rank_type = 1, max_score = 0, play_time = 0 } }) => {
    const result = rank_type === BY_TIME ? play_time : max_score;
    const isNewBest = submitResult(hall, player, makeTenRankings, rank_type, result);
    return { is_new: isNewBest ? NEW_BEST : NOT_BETTER };
  },

  getMakeTenRanking: ({ hall, player, fields: { rank_type, rank_max } }) => {
    const { user_id: uid } = player;
    const ranked = weeklyRanking(hall, player, makeTenRankings, rank_type);
    const ownEntry = ranked.find((placed) => placed.uid === uid);
    return { rank_list: ranked.slice(0, rank_max), user_rank_info: ownEntry ?? { rank: 0, uid, score: 0 } };
  },
};
