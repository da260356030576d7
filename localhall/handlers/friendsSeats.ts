import type { Seat } from '../../src/core/wire/hall/friendsRooms.ts';
import type { HallServer } from '../HallServer.ts';
import { type Answer, type Call, type Handler, type Handlers, refuse } from '../handler.ts';
import { FriendsError } from '../tables/friendsErrors.ts';
import { emptySeat, play, seatOf, seatsOf, type Table, tableOf, tell, WAITING } from './friendsRooms.ts';

const READY = 1;
const NOT_READY = 2;

/** Tells everybody who sits where; once all are ready the game begins. */
function update(hall: HallServer, table: Table): void {
  if (table.seats.every(({ ready }) => ready === READY)) play(hall, table);
  tell(hall, table, 16013, seatsOf(table));
}

/** For requests of somebody who sits in a room that hasn't begun yet. */
const seated =
  <Id extends 116012 | 116036>(act: (seat: Seat, call: Call<Id>) => Answer<Id>): Handler<Id> =>
  (call) => {
    const table = tableOf(call);
    const seat = table && seatOf(table, call.player);
    if (!seat) return refuse(FriendsError.NOT_SEATED);
    if (table.room.state !== WAITING) return refuse(FriendsError.PLAYING);
    const answer = act(seat, call);
    update(call.hall, table);
    return answer;
  };

export const handlers: Handlers = {
  116011: (call) => {
    const { hall, player, fields } = call;
    const table = tableOf(call);
    const seat = table?.seats[fields.bf_site];
    if (!seat) return refuse(FriendsError.NO_SUCH_ROOM);
    if (seat.uid || seatOf(table, player)) return refuse(FriendsError.SEAT_TAKEN);
    const { flg_ip, flg_ready } = table.room;
    if (flg_ip && table.seats.some(({ uid, ip }) => uid && ip === fields.ip)) return refuse(FriendsError.SAME_ADDRESS);
    Object.assign(seat, { uid: player.user_id, ip: fields.ip, ready: flg_ready ? NOT_READY : READY });
    update(hall, table);
    return {};
  },

  116012: seated((seat) => {
    Object.assign(seat, emptySeat(seat.site));
    return { bf_site: seat.site };
  }),

  116013: (call) => {
    const table = tableOf(call);
    return table ? seatsOf(table) : refuse(FriendsError.NO_SUCH_ROOM);
  },

  116036: seated((seat, { fields: { opt } }) => {
    seat.ready = opt === READY ? READY : NOT_READY;
    return {};
  }),

  116048: (call) => {
    const table = tableOf(call);
    const seat = table && seatOf(table, call.player);
    if (!seat) return refuse(FriendsError.NOT_SEATED);
    const { gps_x, gps_y } = call.fields;
    Object.assign(seat, { gps_x, gps_y });
    return {};
  },
};
