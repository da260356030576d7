import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { parseRemoteJson } from '../../src/core/tools/remoteJson.ts';
import { sum } from '../../src/core/tools/sum.ts';
import type { RequestFields } from '../../src/core/wire/hallMessages.ts';
import { maipai_action_type as Action, BuyTilesError, MAX_BUYS } from '../../src/variants/buytiles/actions.ts';
import { nextPrice, type SessionRow } from '../../src/variants/buytiles/rows.ts';
import type { BuyTilesData } from '../../src/variants/buytiles/uiActMaiPaiMj.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { TOO_POOR } from '../errorIds.ts';
import type { HallServer } from '../HallServer.ts';
import { type Answer, refuse } from '../handler.ts';
import { addItems, type Prop, takeItems } from '../handlers/bagItems.ts';
import { COINS } from '../items.ts';
import { type Player, playerData } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { randomBelow, randomItem } from '../random.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { drawinghand } from '../tables/drawinghand.ts';
import { gameHu } from '../tables/gameHu.ts';
import { Jackpot } from '../tables/Jackpot.ts';
import { Session } from '../tables/Session.ts';

const { ActTypeMaiPai: act_type } = ActiveType;

/**
 * In the tile-buying game, a hand can only be ready once the player has bought tiles and declared kongs this many times
 * in total.
 */
export const MIN_READY_STEPS = 3;
/** Part of each tile's price that goes into the pool, from which players get a share after several wins in a row. */
const POOL_SHARE = 0.1;
const INITIAL_POOL = 888_888;

/**
 * Upper limit for the multiplier of a win: the sum for all patterns, which no hand has at once, plus the addition for a
 * winning streak.
 */
const MAX_MULTIPLIER =
  sum(gameHu.rows.map(({ huType }) => huType)) + sum(Jackpot.rows.map(({ Winning_multiple }) => Winning_multiple));

/** The odds that a tile bought for a ready hand wins: one in this many. */
export const chances = { tiles: 10 };

interface Game {
  room: number;
  started: { ting_count: number; win_count: number; ting_id: number };
  /** How many tiles the player has bought in this game. */
  buys: number;
  /** How many kongs the player has declared in this game. */
  gangs: number;
  /**
   * The reply to the last purchase. `scores` holds the multipliers that are possible for a win with the bought tile. It
   * is empty if that tile doesn't win.
   */
  bought: object;
  scores: number[];
  /** The game as last saved by the client, and the number of purchases that it includes. */
  data: string;
  known: number;
}

interface PlayerState {
  game: Game | null;
  /** The rewards of the last game that the player won, in case the client requests them again. */
  settled: Prop[] | null;
  /**
   * How many games of tile buying the player has won in a row, by room. Reset to 0 when they get a share of the pool.
   */
  wins: Record<number, number>;
}

type Fields = RequestFields<'reportActivityAction'>;

const stateOf = (player: Player) =>
  playerData<PlayerState>(player, 'buyTiles', () => ({ game: null, settled: null, wins: {} }));
const poolOf = perHall(() => ({ amount: INITIAL_POOL }));
const findRoomRow = (id = 0): SessionRow | undefined => Session.rows.find((row) => row.id === id);
const replyWith = (data: object): Answer<'reportActivityAction'> =>
  ({ act_data: data }) as Answer<'reportActivityAction'>;

/**
 * Starts a game. If the client never saved the previous game in the same room, the player hasn't received it, so that
 * game is returned without another payment.
 */
function startGame(hall: HallServer, player: Player, { room_id }: Fields): Answer<'reportActivityAction'> {
  const state = stateOf(player);
  const row = findRoomRow(room_id);
  if (!row) return refuse(ActivityError.NO_SUCH_ACTION);

  const { Prop_ID: currency, lead: entryFee } = row;
  const hasUnseenGame = state.game?.room === row.id && !state.game.data;
  if (state.game && hasUnseenGame) return replyWith(state.game.started);
  if (!takeItems(hall, player, [{ prop_id: currency, prop_num: entryFee }])) return refuse(TOO_POOR);

  const hand = randomItem(drawinghand.rows);
  const started = { ting_count: MIN_READY_STEPS, win_count: state.wins[row.id] ?? 0, ting_id: hand.id };

  state.game = { room: row.id, started, buys: 0, gangs: 0, bought: {}, scores: [], data: '', known: 0 };
  state.settled = null;

  return replyWith(started);
}

/**
 * Sells the player a tile, and decides at random whether it wins. `is_gang` is 1 if the player has just declared a kong,
 * and `score_list` contains the multipliers of all wins that are possible with the next tile.
 */
function buyTile(
  hall: HallServer,
  player: Player,
  { is_gang = 0, score_list = [] }: Fields,
): Answer<'reportActivityAction'> {
  const { game } = stateOf(player);
  const row = findRoomRow(game?.room);
  if (!game || !row) return refuse(ActivityError.OVER);

  // If the client hasn't saved the last purchase, it gets the same reply again without another payment.
  const isLastReplyLost = game.buys > game.known;
  if (isLastReplyLost) return replyWith(game.bought);
  if (game.buys >= MAX_BUYS) return refuse(BuyTilesError.NO_MORE_BUYS);

  const price = nextPrice(row, game.buys);
  if (!takeItems(hall, player, [{ prop_id: row.Prop_ID, prop_num: price }])) return refuse(TOO_POOR);

  poolOf(hall).amount += Math.floor(price * POOL_SHARE);
  game.buys++;
  game.gangs += is_gang;

  // Only a hand that was ready before this purchase can win.
  const canHaveBeenReady = game.buys + game.gangs > MIN_READY_STEPS;
  const canWin = canHaveBeenReady && score_list.length > 0;
  const isWinningTile = canWin && randomBelow(chances.tiles) === 0;
  const score = isWinningTile ? randomItem(score_list) : 0;

  game.scores = isWinningTile ? score_list : [];
  game.bought = { buy_count: game.buys, gang_num: game.gangs, is_hu: Number(isWinningTile), score };

  return replyWith(game.bought);
}

/** Takes a room's share out of the pool of the tile-buying game. Returns the coins. */
function takePoolShare(hall: HallServer, room: SessionRow): number {
  const pool = poolOf(hall);
  const share = Math.floor((pool.amount * room.Carve_up) / 10_000);
  pool.amount -= share;
  return share;
}

/**
 * Ends a won game and gives the player the reward: the room's stake multiplied by `score`. After several wins in a row,
 * the player also gets a share of the pool.
 */
function claimWin(hall: HallServer, player: Player, { score = 0 }: Fields): Answer<'reportActivityAction'> {
  const state = stateOf(player);
  const { game, wins } = state;
  if (!game) {
    // The client may request the rewards of the last win again.
    return state.settled ? replyWith(state.settled) : refuse(BuyTilesError.NO_WIN);
  }

  const row = findRoomRow(game.room)!;
  const { Prop_ID: currency, Base_score: stake, ontinuous: winsForPoolShare } = row;

  // Before the first tile is bought, only the opening hand can win, and there are no `scores` to check. The client deals
  // it, so the server only knows the highest possible multiplier.
  const isOpeningHand = !game.buys;
  const isWin = isOpeningHand || game.scores.includes(score);
  if (!isWin || score > MAX_MULTIPLIER) return refuse(BuyTilesError.NO_WIN);

  const rewards = [{ prop_id: currency, prop_num: stake * score }];
  const winsInRow = (wins[row.id] ?? 0) + 1;
  const isPoolShared = winsInRow >= winsForPoolShare;
  wins[row.id] = isPoolShared ? 0 : winsInRow;
  // The pool holds coins, whatever currency the room is played for.
  if (isPoolShared) rewards.push({ prop_id: COINS, prop_num: takePoolShare(hall, row) });

  addItems(hall, player, rewards);
  state.game = null;
  state.settled = rewards;

  return replyWith(rewards);
}

function saveGameData(player: Player, { data = '' }: Fields): Answer<'reportActivityAction'> {
  const { game } = stateOf(player);
  if (!game) return {};
  game.data = data;
  game.known = Number(parseRemoteJson(data || '{}').buy_count) || 0;
  return {};
}

function exitGame(player: Player): Answer<'reportActivityAction'> {
  const state = stateOf(player);
  if (state.game) state.wins[state.game.room] = 0;
  state.game = null;
  return {};
}

function checkReady(player: Player): Answer<'reportActivityAction'> {
  const { game } = stateOf(player);
  return game && game.buys + game.gangs >= MIN_READY_STEPS ? {} : refuse(BuyTilesError.NOT_READY);
}

export const activities: LocalActivity[] = [
  { act_id: 1120, act_type, act_name: '买牌', scenes: ['HALL', 'LEAVING_BUY_TILES'] },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player, _activity, { hall, fields }): BuyTilesData => ({
      room_id_arr: Session.rows.map(({ id }) => id),
      reward_pool: poolOf(hall).amount,
      win_count: stateOf(player).wins[Number(fields.room_id)] ?? 0,
    }),
    actions: Object.values(Action),
    act: (hall, player, fields) => {
      switch (fields.action_type) {
        case Action.start:
          return startGame(hall, player, fields);
        case Action.maipai:
          return buyTile(hall, player, fields);
        case Action.hupai:
          return claimWin(hall, player, fields);
        case Action.tingpai:
          return checkReady(player);
        case Action.save_gamedata:
          return saveGameData(player, fields);
        case Action.get_gamedata:
          return replyWith({ data: stateOf(player).game?.data ?? '' });
        case Action.exit:
          return exitGame(player);
        case Action.reward_pool:
          return replyWith({ reward_pool: poolOf(hall).amount });
        default:
          return refuse(ActivityError.NO_SUCH_ACTION);
      }
    },
  },
};
