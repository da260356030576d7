import { shuffleArray } from '../../src/core/tools/random.ts';
import { type FriendsRecord, RoomState } from '../../src/core/wire/hall/friendsRooms.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { optionsOf } from '../../src/services/rooms/roomOptions.ts';
import { Desk, findDesk } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { FriendsError } from '../tables/friendsErrors.ts';
import { closeRoom, FRIENDS_PLAY_TYPE, sendToRoom, type Table, tableOf } from './friendsRooms.ts';
import { addHandExperience } from './userLevels.ts';

/** The value of one point in the scores of friend rooms, which are sent in hundredths. */
const POINT = 100;
/** The number of finished rooms that are remembered for each player. */
const MAX_RECORDS = 60;

const recordsOf = (player: Player) => playerData<FriendsRecord[]>(player, 'friendsRecords', () => []);

/** The players' scores in each hand. `hands` has the scores of each hand by seat. */
const scoresOf = ({ seats }: Table, hands: number[][]) => ({
  list: seats.map(({ uid: user_id, site }) => ({ user_id, score: hands.map((scores) => scores[site]!) })),
});

/** Called when all players are ready: starts the first hand. */
export function startGame(hall: HallServer, table: Table): void {
  const { room, seats } = table;
  const { bf_id, game_id: gameId, rule, ju_shu: hands } = room;
  room.state = RoomState.PLAYING;

  const areSeatsRandom = gameId === 4118 && optionsOf(gameId, rule).randomSeats;
  if (areSeatsRandom) exchangePlayers(seats, shuffleArray(seats));

  const desk: Desk = new Desk(
    hall,
    {
      gameId,
      rule,
      hands,
      areFriends: true,
      stake: POINT,
      players: seats.map(({ uid }) => uid),
      onlookers: () => [...table.members].filter((uid) => !seats.some((seat) => seat.uid === uid)),
      place: { play_type: FRIENDS_PLAY_TYPE },
      balance: () => Number.POSITIVE_INFINITY,
      score: (seat) => seats[seat]!.score,
      announce: () => {
        room.curr_ju = desk.hand;
      },
      alternateSeats: () => {
        const hasHadFirstSeat = seats[0]!.uid === table.lastFirst;
        if (hasHadFirstSeat) {
          exchangePlayers(seats, seats.toReversed());
          desk.players.reverse();
          for (const scores of desk.scores) scores.reverse();
        }
        table.lastFirst = seats[0]!.uid;
      },
      settle: (scores) => settleHand(hall, table, desk, scores),
    },
    bf_id,
  );

  sendToRoom(hall, table, Hall.friendRoomChanged, room);
  desk.beginHand();
}

/** Adds the scores of a hand to those of the players. After the last hand, the room ends. */
function settleHand(hall: HallServer, table: Table, desk: Desk, scores: number[]): number[] {
  for (const seat of table.seats) seat.score += scores[seat.site]!;

  const handScores = [...desk.scores, scores];
  sendToRoom(hall, table, Hall.friendRoomScoresChanged, scoresOf(table, handScores));
  if (handScores.length >= table.room.ju_shu) finishRoom(hall, table, handScores);

  return scores;
}

/** Seats the players in a new order. The seat objects stay the same and only exchange their contents. */
function exchangePlayers(seats: Table['seats'], newOrder: Table['seats']): void {
  const players = newOrder.map((seat) => ({ ...seat }));
  for (const [site, seat] of seats.entries()) Object.assign(seat, players[site], { site });
}

/**
 * Called after the last hand of a friend room, or if the players vote to end it earlier: sends every player's total
 * score, and frees the players.
 */
export function finishRoom(hall: HallServer, table: Table, hands: number[][]): void {
  const { bf_pwd, rule, game_id, owner_id, ju_shu: max_jushu } = table.room;
  const players = table.seats.map(({ uid: user_id, score }) => ({ user_id, score }));
  const exp = players.map(({ user_id }) => ({
    ...addHandExperience(hall, user_id, hands.length),
    account_exp_week_limit: false,
  }));
  const room = { jushu: hands.length, max_jushu, bf_pwd, end_time: seconds(), game_id, owner_id };

  sendToRoom(hall, table, Hall.friendRoomSettled, { ...room, rule, players, exp });
  saveRecord(hall, table, hands);
  closeRoom(hall, table);
}

/** Adds the room to the players' lists of finished rooms. */
function saveRecord(hall: HallServer, { room, seats }: Table, hands: number[][]): void {
  const { bf_id: desk_id, bf_pwd, game_id, owner_id, ju_shu: max_jushu, play_type } = room;
  const record: FriendsRecord = {
    game_id,
    end_time: seconds(),
    play_type,
    max_jushu,
    jushu: hands.length,
    bf_pwd,
    owner_id,
    desk_id,
    user_list: seats.map(({ uid: user_id, score }) => ({ user_id, score })),
    score_list: hands.map((score) => ({ score })),
  };

  for (const { uid } of seats) {
    const player = hall.players.find(uid);
    if (!player) continue;
    const records = recordsOf(player);
    records.unshift(record);
    records.splice(MAX_RECORDS);
  }
}

export const handlers: Handlers = {
  getFriendRoomRecords: ({ hall, player, fields: { to_uid, game_ids, count = MAX_RECORDS } }) => {
    const records = recordsOf(hall.players.find(to_uid ?? 0) ?? player);
    const matching = records.filter(({ game_id }) => !game_ids?.length || game_ids.includes(game_id));
    return { room_record_list: matching.slice(0, count) };
  },

  getFriendRoomScores: (call) => {
    const table = tableOf(call);
    if (!table) return refuse(FriendsError.NO_SUCH_ROOM);
    const desk = findDesk(call.hall, table.room.bf_id);
    return scoresOf(table, desk?.scores ?? []);
  },
};
