import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { MiniGameError } from '../../src/core/constants/miniGames.ts';
import { ActivityAction } from '../../src/core/wire/hall/activities.ts';
import type { HaiLaoData } from '../../src/hall/activities/minigames/turntiles/uiActHaiLao.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { dailyPlayerData, midnight } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems, takeItems } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS } from '../items.ts';
import type { Player } from '../Players.ts';
import { randomBelow, randomItem } from '../random.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeHaiLao: act_type } = ActiveType;
const TILE_COUNT = 6;
const TURNS = { free: 3, extra: 1 };
const FACES = [5, 6, 12, 15, 21, 27, 33, 38];
/** The odds that a tile which the player turns over wins: one in this many. */
const WIN_ODDS = 3;
const PRIZES = [3000, 5000, 8000, 12000];
/**
 * The price for collecting the prize of each of the day's games: watching an advertisement (0) for the first, diamonds
 * for the second. The shop sells fewer coins for these diamonds than even the lowest prize contains.
 */
const PRICES = [0, 2];

const newGame = (round: number) => ({
  round,
  faces: Array.from({ length: TILE_COUNT }, () => 0),
  hit: -1,
  won: 0,
});
type Game = ReturnType<typeof newGame>;

const gameOf = (player: Player): Game => dailyPlayerData(player, 'haul', () => newGame(0));

/** Returns how many turns the player has used in this game. After the last game of the day, all turns count as used. */
function turnsUsed({ round, faces }: Game): number {
  return round < PRICES.length ? faces.filter((face) => face).length : TURNS.free + TURNS.extra;
}

export const activities: LocalActivity[] = [
  { act_id: 2096, act_type, act_name: '海捞', scenes: ['FREE_COINS'], page: ActMainTagType.Welfare },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): HaiLaoData => {
      const game = gameOf(player);
      const price = PRICES[game.round] ?? 0;
      return {
        pai_val: game.faces,
        pai_score: game.faces.map((_, index) => Number(index === game.hit)),
        all_times: TURNS.free,
        use_times: turnsUsed(game),
        extra_tm: TURNS.extra,
        gold_num: game.won,
        currency: 0,
        view_ad: Number(!price),
        recv_cost: price,
        goods_time: midnight(),
      };
    },
    claimable: (player) => Number(!gameOf(player).won && turnsUsed(gameOf(player)) < TURNS.free),
    isOver: (player) => gameOf(player).round >= PRICES.length,
    act: (_, player, { action_type, index = -1 }) => {
      const game = gameOf(player);
      if (action_type !== ActivityAction.TURN_HAUL || game.faces[index] !== 0)
        return refuse(ActivityError.NO_SUCH_ACTION);
      if (game.won || turnsUsed(game) >= TURNS.free + TURNS.extra) return refuse(MiniGameError.NO_TURN);

      game.faces[index] = randomItem(FACES);
      const isWinningTurn = randomBelow(WIN_ODDS) === 0;
      if (!isWinningTurn) return {};

      game.hit = index;
      game.won = randomItem(PRIZES);

      return {};
    },
    claim: (hall, player) => {
      const game = gameOf(player);
      const price = PRICES[game.round] ?? 0;
      if (!game.won) return refuse(ActivityError.NOTHING_TO_CLAIM);
      if (price && !takeItems(hall, player, [{ prop_id: DIAMONDS, prop_num: price }]))
        return refuse(MiniGameError.SHORT);

      addAndShowItems(hall, player, [{ prop_id: COINS, prop_num: game.won }]);
      Object.assign(game, newGame(game.round + 1));

      return {};
    },
  },
};
