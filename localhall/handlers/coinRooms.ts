import { Hall } from '../../src/core/wire/hallMessages.ts';
import { clock } from '../../src/engine/clock.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { deskOf, isInTournament } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Call, type Handlers, refuse } from '../handler.ts';
import { setWantedStreamer } from '../hunts.ts';
import { type Player, seconds } from '../Players.ts';
import { listIn, perHall } from '../perHall.ts';
import { gameRule } from '../tables/gameRule.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { balanceIn, coinRoomStateOf, leaveCoinDesk, openDesk } from './coinDesks.ts';
import { forgetSettlement } from './coinEnds.ts';

/** Players who wait for a desk, by room. */
const queuesOf = perHall(() => new Map<number, Player[]>());

/** How long to wait for players before bots take the remaining seats, in milliseconds. */
export const botDelays = { matching: 2000 };

export function dequeuePlayer(hall: HallServer, player: Player): void {
  for (const queue of queuesOf(hall).values()) {
    if (queue.includes(player)) queue.splice(queue.indexOf(player), 1);
  }
}

/**
 * Called when a player goes to play elsewhere. Removes them from the queue for a coin room and from their desk there,
 * so that no further hand starts with them.
 */
export function leaveCoinRooms(hall: HallServer, player: Player): void {
  dequeuePlayer(hall, player);
  leaveCoinDesk({ hall, player });
}

/**
 * Puts a player in the queue for a room. Once `seats` players are waiting, or after a while, `open` is called with
 * those who are still connected.
 */
export function enqueuePlayer(
  hall: HallServer,
  room: number,
  player: Player,
  open = openDesk,
  seats = coinRoomRow(room).personnum,
): void {
  dequeuePlayer(hall, player);
  forgetSettlement(hall, player.user_id);

  const queue = listIn(queuesOf(hall), room);
  queue.push(player);

  const seatPlayers = () => {
    const users = queue.splice(0).filter(({ user_id }) => hall.isOnline(user_id));
    if (users.length) open(hall, room, users);
  };

  const isFirst = queue.length === 1;
  if (queue.length === seats) seatPlayers();
  else if (isFirst) clock.after(botDelays.matching, seatPlayers);
}

function joinQueue({ hall, player, fields: { room_id, target_anchor: streamer } }: Call<'requestDesk'>): object {
  const row = coinRoomRow(room_id);
  if (!row) return refuse(RoomError.NO_SUCH_ROOM);
  if (isInTournament(player) || deskOf(hall, player)) return refuse(RoomError.AT_A_DESK);

  const minBalance = coinRoomStateOf(player).lastRoom === room_id ? row.leavecoins : row.mincoins;
  if (balanceIn(player, room_id) < minBalance) return refuse(RoomError.NOT_ENOUGH);

  setWantedStreamer(hall, player, streamer);
  enqueuePlayer(hall, room_id, player);

  return {};
}

function cancelQueue({ hall, player }: Call<'cancelDeskRequest'>): object {
  if (deskOf(hall, player)) return refuse(RoomError.DESK_FOUND);
  dequeuePlayer(hall, player);
  return {};
}

/**
 * The room for the player's next desk: the same one or, if they lack coins for it, the highest that they can afford.
 */
function nextRoom(player: Player, room: number): number | undefined {
  const row = coinRoomRow(room);
  if (!row) return undefined;
  if (balanceIn(player, room) >= row.leavecoins) return row.roomid;
  const rooms: number[] = gameRule.rows.find(({ ruleid }) => ruleid === row.playId)?.roomid ?? [];
  return rooms.findLast((other) => balanceIn(player, other) >= coinRoomRow(other).mincoins);
}

/**
 * The number of invented players that is added to the number of players shown for a room. It changes over time, so that
 * the rooms look busy. 97 is a prime number, so that rooms with similar ids rarely have the same number.
 */
const pretendedBotsIn = (room: number): number => 40 + ((room * 37 + Math.floor(seconds() / 20) * 7) % 97);

export const handlers: Handlers = {
  requestDesk: joinQueue,
  cancelDeskRequest: cancelQueue,
  getPlayerCounts: ({ hall, fields }) => ({
    player_count: fields.room_list.map(
      (room: number) => hall.players.playersInRoom(room).length + pretendedBotsIn(room),
    ),
  }),

  // The client expects a push message instead of a reply.
  changeDesk: ({ hall, player, fields }) => {
    const room = deskOf(hall, player) ? undefined : nextRoom(player, fields.room_id);
    if (!room) {
      hall.push(player.user_id, Hall.changeDesk, refuse(RoomError.NOT_ENOUGH_TO_CHANGE));
      return undefined;
    }

    enqueuePlayer(hall, room, player);
    hall.push(player.user_id, Hall.changeDesk, { ret: 1, err_id: 0 });
    return undefined;
  },
};
