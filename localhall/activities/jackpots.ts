import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import type { RoomPools, Winner, WinnerLog } from '../../src/services/rooms/prizePools.ts';
import { STORY_ROOM } from '../../src/services/rooms/storyRoom.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import type { HallServer } from '../HallServer.ts';
import { addItems } from '../handlers/bagItems.ts';
import { botIds, currencyOf } from '../handlers/coinDesks.ts';
import { type Player, seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { drawRow, randomBelow, randomItem } from '../random.ts';
import { MAHJONG_GAMES } from '../tables/Client_Config.profile.ts';

const { ActTypeBlessingBigReward: act_type } = ActiveType;

/**
 * Amounts of a room's jackpot as multiples of the room's stake: what each player adds to the pool with every hand, when
 * the pool is full, and the value of each of the four prizes. Players should see a jackpot on their first evening, but
 * nobody pays for the prizes, so they have to be small enough that the hands themselves still decide who gets rich.
 */
const POOL_PER_HAND = 4;
const FULL_POOL = 60;
const PRIZES = [6, 12, 30, 120];
/** Cumulative chances of the jackpot's four prizes, in percent, the smallest prize first. */
const CHANCES = [60, 85, 97, 100];
const BONUS_PERCENTS = [50, 80, 130];
/** The additional tile that the winner of a jackpot turns over (`question_type`). Only `BONUS` adds to the prize. */
const ExtraTile = { NONE: 0, ONCE_MORE: 1, BONUS: 2 } as const;

const MAX_LOG_ENTRIES = 50;
/** How many prizes bots have won in each room before the server was started, and about how many seconds lie between. */
const [PAST_WINS, WIN_INTERVAL] = [3, 8 * 3600];

interface Pool {
  filled: number;
  log: Winner[];
}

const poolsOf = perHall(() => new Map<number, Pool>());
/** Dou-Di-Zhu with mahjong tiles, which has jackpots although it is a card game. */
const TILE_DOUDIZHU = 4143;
/**
 * Returns whether a room has a jackpot, as in all games with mahjong tiles. The story's table has none, because the
 * story moves on before the player could turn over a prize tile.
 */
function hasPool(room: number): boolean {
  const gameId = coinRoomRow(room)?.gameid ?? 0;
  return room !== STORY_ROOM && (MAHJONG_GAMES.includes(gameId) || gameId === TILE_DOUDIZHU);
}
const stakeOf = (room: number) => coinRoomRow(room)?.golddeposit ?? 1;
const prizesOf = (room: number) => PRIZES.map((prize) => prize * stakeOf(room));

/** Returns the bots with which a room's list of winners begins, the latest winner first. */
const pastWinners = (room: number): Winner[] =>
  botIds(PAST_WINS).map((uid, index) => {
    const { amount, reward_type } = drawPrize(room);
    const secondsAgo = WIN_INTERVAL * index + randomBelow(WIN_INTERVAL);
    return { time: seconds() - secondsAgo, uid, gold: amount, reward_type };
  });

function poolOf(hall: HallServer, room: number): Pool {
  const pools = poolsOf(hall);
  const pool = pools.get(room) ?? { filled: 0, log: pastWinners(room) };
  pools.set(room, pool);
  return pool;
}

function drawPrize(room: number) {
  const prizeIndex = drawRow(CHANCES);
  const question_type = randomItem(Object.values(ExtraTile));
  const question_value = question_type === ExtraTile.BONUS ? randomItem(BONUS_PERCENTS) : 0;
  const amount = Math.round((prizesOf(room)[prizeIndex]! * (100 + question_value)) / 100);
  return { reward_type: prizeIndex + 1, question_type, question_value, amount };
}

/** Empties a room's jackpot and adds the winner to its log. */
function recordWin(pool: Pool, { uid, gold, reward_type }: Omit<Winner, 'time'>): void {
  pool.filled = 0;
  pool.log = [{ time: seconds(), uid, gold, reward_type }, ...pool.log].slice(0, MAX_LOG_ENTRIES);
}

/** Whether the player has won the room's jackpot with their last hand. The next hand in the room adds to it again. */
export function hasJustWonJackpot(hall: HallServer, { user_id }: Player, room: number): boolean {
  const pool = poolsOf(hall).get(room);
  return pool?.filled === 0 && pool.log[0]?.uid === user_id;
}

const allWinners = (hall: HallServer) =>
  [...poolsOf(hall).values()]
    .flatMap(({ log }) => log)
    .sort((a, b) => b.time - a.time)
    .slice(0, MAX_LOG_ENTRIES);

export const activities: LocalActivity[] = [
  { act_id: 1010, act_type, act_name: '鸿福大奖', scenes: ['COIN_TABLE', 'RULE_SET_LOBBY'] },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (_player, _activity, { hall, fields: { room_id, room_ids = [] } }): RoomPools | WinnerLog => {
      // Without a `room_id`, the request comes from the lobby, which needs the rooms' jackpots but not their winners.
      if (room_id) return { log_list: Number(room_id) > 0 ? poolOf(hall, Number(room_id)).log : allWinners(hall) };

      return {
        room_list: room_ids.filter(hasPool).map((room) => ({
          room_id: room,
          complete_gold: poolOf(hall, room).filled * stakeOf(room),
          need_gold: FULL_POOL * stakeOf(room),
          reward_pool_gold: prizesOf(room),
        })),
      };
    },
    // A player who wins a hand while the room's jackpot is full gets a prize, and the jackpot is emptied.
    played: (hall, player, { room }, score) => {
      if (!room || !hasPool(room)) return;

      const pool = poolOf(hall, room);
      pool.filled = Math.min(pool.filled + POOL_PER_HAND, FULL_POOL);
      if (pool.filled < FULL_POOL || score <= 0) return;

      const { amount, ...prizeFields } = drawPrize(room);
      recordWin(pool, { uid: player.user_id, gold: amount, reward_type: prizeFields.reward_type });

      const prize = { prop_id: currencyOf(room), prop_num: amount };
      addItems(hall, player, [prize]);
      hall.push(player.user_id, Hall.jackpotWon, { ...prizeFields, ...prize, reward_pool_gold: prizesOf(room) });
    },
  },
};
