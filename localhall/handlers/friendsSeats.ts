import { NOT_READY, READY, RoomState, type Seat } from '../../src/core/wire/hall/friendsRooms.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { deskOf } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Answer, type Call, type Handler, type Handlers, refuse } from '../handler.ts';
import { chooseItems } from '../maketen/entry.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { randomBelow } from '../random.ts';
import { FriendsError } from '../tables/friendsErrors.ts';
import { nextBot } from './coinDesks.ts';
import { letBotReply } from './desks.ts';
import { startGame } from './friendsHands.ts';
import {
  emptySeat,
  joinedTableOf,
  ownTable,
  seatOf,
  seatsLeft,
  seatsOf,
  sendSeats,
  type Table,
  tableOf,
} from './friendsRooms.ts';

/** The area in which bots are, a few kilometers wide. Positions are in hundred-thousandths of a degree. */
const BOT_AREA = { west: 11_434_000, south: 3_050_000, size: 8000 };

/** Bots have a position, so that a friend room shows distances even if no player has shared their own position. */
const randomPosition = () => ({
  gps_x: BOT_AREA.west + randomBelow(BOT_AREA.size),
  gps_y: BOT_AREA.south + randomBelow(BOT_AREA.size),
});

/** Sends the seats to everybody, and starts the game once all players are ready. */
function updateSeats(hall: HallServer, table: Table): void {
  const isReady = table.room.state === RoomState.WAITING && table.seats.every(({ ready }) => ready === READY);
  if (isReady) table.room.state = RoomState.PLAYING;
  sendSeats(hall, table);
  if (isReady) startGame(hall, table);
}

/** Wraps a handler for players who sit in a room that hasn't started yet. */
const withSeat =
  <Id extends 'leaveFriendSeat' | 'setReadyInFriendRoom'>(
    handleRequest: (seat: Seat, call: Call<Id>) => Answer<Id>,
  ): Handler<Id> =>
  (call) => {
    const table = tableOf(call);
    const seat = table && seatOf(table, call.player);
    if (!seat) return refuse(FriendsError.NOT_SEATED);
    if (table.room.state !== RoomState.WAITING) return refuse(FriendsError.PLAYING);

    const answer = handleRequest(seat, call);
    updateSeats(call.hall, table);

    return answer;
  };

/** Shows the other players when somebody disconnects or reconnects. */
const sendPresence = (hall: HallServer, player: Parameters<typeof ownTable>[1]) => {
  const table = ownTable(hall, player);
  if (table) sendSeats(hall, table);
};
export const events: PlayerEvents = { entered: sendPresence, left: sendPresence };

export const handlers: Handlers = {
  takeFriendSeat: (call) => {
    const { hall, player, fields } = call;
    const { bf_site: seatIndex, ip } = fields;
    const table = joinedTableOf(call);
    const seat = table?.seats[seatIndex];
    if (!seat) return refuse(FriendsError.NO_SUCH_ROOM);
    if (seat.uid || seatOf(table, player)) return refuse(FriendsError.SEAT_TAKEN);

    const { flg_ip: needsDifferentAddresses, flg_ready: asksIfReady } = table.room;
    const isAddressTaken = table.seats.some((other) => other.uid && other.ip === ip);
    if (needsDifferentAddresses && isAddressTaken) return refuse(FriendsError.SAME_ADDRESS);

    Object.assign(seat, { uid: player.user_id, ip, ready: asksIfReady ? NOT_READY : READY });
    updateSeats(hall, table);

    return {};
  },

  leaveFriendSeat: withSeat((seat) => {
    Object.assign(seat, emptySeat(seat.site));
    return { bf_site: seat.site };
  }),

  getFriendSeats: (call) => {
    const table = joinedTableOf(call);
    return table ? seatsOf(call.hall, table) : refuse(FriendsError.NO_SUCH_ROOM);
  },

  setReadyInFriendRoom: withSeat((seat, { hall, player, fields: { opt: readiness, use_item_id: itemsForGame } }) => {
    chooseItems(hall, player, itemsForGame);
    seat.ready = readiness === READY ? READY : NOT_READY;
    return {};
  }),

  updateFriendPosition: (call) => {
    const table = tableOf(call);
    const seat = table && seatOf(table, call.player);
    if (!seat) return refuse(FriendsError.NOT_SEATED);

    const { gps_x, gps_y } = call.fields;
    Object.assign(seat, { gps_x, gps_y });
    if (table.room.state === RoomState.WAITING) sendSeats(call.hall, table);

    return {};
  },

  // Sends a message to the other players in the room. The sender's client has already shown it.
  chatInFriendRoom: (call) => {
    const { hall, player, fields } = call;
    const table = joinedTableOf(call);
    if (!table) return refuse(FriendsError.NO_SUCH_ROOM);

    const { msg_type } = fields;
    const send = (sender_id: number, content: string) => {
      for (const uid of table.members) {
        if (uid !== sender_id) hall.push(uid, Hall.friendRoomChatReceived, { sender_id, msg_type, content });
      }
    };
    send(player.user_id, fields.content);

    const desk = deskOf(hall, player);
    if (desk) letBotReply(desk, fields, send);

    return {};
  },

  // Nobody receives invitations to a shared room here, so a bot joins as the friend.
  reportFriendRoomShared: (call) => {
    const table = joinedTableOf(call);
    const seat = table?.seats.find(({ uid }) => !uid);
    if (!table || !seat || seatsLeft(table) <= 0) return refuse(FriendsError.ROOM_FULL);
    const uid = nextBot(table.seats.map((other) => other.uid));
    Object.assign(seat, { uid, ready: READY, ...randomPosition() });
    updateSeats(call.hall, table);
    return {};
  },
};
