import { randomInt } from 'node:crypto';
import type { Seat } from '../../src/core/wire/hall/friendsRooms.ts';
import { Desk, findDesk, newDeskId } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { type Player, seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { FriendsError } from '../tables/friendsErrors.ts';
import { gainByPlaying } from './userLevels.ts';

export interface Room {
  bf_id: number;
  bf_pwd: number;
  owner_id: number;
  state: number;
  game_id: number;
  user_num: number;
  ju_shu: number;
  rule: number[];
  flg_ip: number;
  flg_ready: number;
  /** What else its maker chose. */
  [choice: string]: unknown;
}

export interface Table {
  room: Room;
  seats: Seat[];
  /** Who is there, seated or not. */
  visitors: Set<number>;
  /** The table at which its players go on together. */
  next?: Table;
}

export const WAITING = 0;
export const PLAYING = 10;
const OVER = 90;
const FRIENDS = 1;
const SEATS = [2, 3, 4];
const NOWHERE = 50_000_000;

const tablesOf = perHall(() => new Map<number, Table>());

export const emptySeat = (site: number): Seat => ({
  site,
  uid: 0,
  ready: 0,
  score: 0,
  ip: '',
  gps_x: NOWHERE,
  gps_y: NOWHERE,
});

/** The room that the request names, unless it is over. */
export function tableOf({ hall, fields }: { hall: HallServer; fields: { bf_id: number } }): Table | undefined {
  const table = tablesOf(hall).get(fields.bf_id);
  return table?.room.state === OVER ? undefined : table;
}

export const seatOf = (table: Table, { user_id }: Player) => table.seats.find(({ uid }) => uid === user_id);

export const seatsOf = ({ room, seats }: Table) => ({ state: room.state, max_site: room.user_num, room_user: seats });

export function tell(hall: HallServer, table: Table, id: number, message: object): void {
  for (const uid of table.visitors) hall.push(uid, id, message);
}

/** The choices are those of the request; where its sender is stays with the server. */
function open(hall: HallServer, owner_id: number, { ip, gps_x, gps_y, ...choices }: Record<string, unknown>): Table {
  const tables = tablesOf(hall);
  const numbers = Array.from(tables.values(), ({ room }) => room.bf_pwd);
  let bf_pwd = randomInt(100_000, 1_000_000);
  while (numbers.includes(bf_pwd)) bf_pwd = randomInt(100_000, 1_000_000);
  const bf_id = newDeskId(hall);
  const room = { ju_shu: 1, flg_ip: 0, flg_ready: 0, ...choices, bf_id, bf_pwd, owner_id, state: WAITING } as Room;
  const seats = Array.from({ length: room.user_num }, (_, site) => emptySeat(site));
  const table = { room, seats, visitors: new Set<number>() };
  tables.set(bf_id, table);
  return table;
}

/** From now on the player's next login leads here. */
function enter(hall: HallServer, table: Table, { user_id }: Player): void {
  const { bf_id, game_id } = table.room;
  table.visitors.add(user_id);
  hall.setPlace(user_id, { desk_id: bf_id, game_id, play_type: FRIENDS });
}

function leave(hall: HallServer, table: Table, uid: number): void {
  table.visitors.delete(uid);
  const player = hall.players.find(uid);
  if (player?.place.desk_id === table.room.bf_id) hall.setPlace(uid, {});
}

/** All are ready: the hands begin. */
export function play(hall: HallServer, table: Table): void {
  const { room, seats } = table;
  const { bf_id, game_id: gameId, rule, ju_shu: hands } = room;
  room.state = PLAYING;
  const settle = (scores: number[]) => {
    for (const seat of seats) seat.score += scores[seat.site]!;
    if (desk.hand >= hands) finish(hall, table);
    return scores;
  };
  const players = seats.map(({ uid }) => uid);
  const balance = (seat: number) => seats[seat]!.score;
  const place = { play_type: FRIENDS };
  const desk: Desk = new Desk(hall, { gameId, rule, hands, players, place, balance, settle }, bf_id);
  desk.begin();
}

/** Ends the room and frees its players. */
export function close(hall: HallServer, bf_id: number): void {
  const table = tablesOf(hall).get(bf_id)!;
  table.room.state = OVER;
  findDesk(hall, bf_id)?.stop();
  for (const uid of table.visitors) leave(hall, table, uid);
}

/** The last hand is played: tells the totals by seat, in hundredths, and frees the players. */
function finish(hall: HallServer, table: Table): void {
  const { bf_id, ju_shu: jushu, bf_pwd, rule, game_id, owner_id } = table.room;
  const players = table.seats.map(({ uid: user_id, score }) => ({ user_id, score }));
  const exp = players.map(({ user_id }) => ({
    ...gainByPlaying(hall, user_id, jushu),
    account_exp_week_limit: false,
  }));
  const end_time = seconds();
  tell(hall, table, 16045, { jushu, max_jushu: jushu, bf_pwd, end_time, rule, game_id, owner_id, players, exp });
  close(hall, bf_id);
}

export const handlers: Handlers = {
  116001: ({ hall, player, fields }) => {
    if (fields.game_id <= 0 || !SEATS.includes(fields.user_num)) return refuse(FriendsError.WRONG_ROOM);
    const table = open(hall, player.user_id, fields);
    enter(hall, table, player);
    return { bf_id: table.room.bf_id };
  },

  // Without an id the number is enough.
  116002: ({ hall, player, fields: { bf_id, bf_pwd } }) => {
    const table = [...tablesOf(hall).values()].find(
      ({ room }) => room.state !== OVER && room.bf_pwd === bf_pwd && (!bf_id || room.bf_id === bf_id),
    );
    if (!table) return refuse(FriendsError.NO_SUCH_ROOM);
    const isSeated = !!seatOf(table, player);
    if (!isSeated && table.seats.every(({ uid }) => uid)) return refuse(FriendsError.ROOM_FULL);
    enter(hall, table, player);
    const { game_id, rule } = table.room;
    return { bf_id: table.room.bf_id, game_id, rule, user_state: isSeated ? 1 : 0 };
  },

  116003: (call) => {
    const { hall, player } = call;
    const table = tableOf(call);
    if (!table) return refuse(FriendsError.NO_SUCH_ROOM);
    const seat = seatOf(table, player);
    if (seat && table.room.state === PLAYING) return refuse(FriendsError.PLAYING);
    leave(hall, table, player.user_id);
    if (seat) Object.assign(seat, emptySeat(seat.site));
    tell(hall, table, 16013, seatsOf(table));
    return {};
  },

  116004: (call) => {
    const { hall, player, fields } = call;
    const table = tableOf(call);
    if (table) return table.room;
    // Else every login would lead to a room that is gone.
    if (player.place.desk_id === fields.bf_id) hall.setPlace(player.user_id, {});
    return refuse(FriendsError.NO_SUCH_ROOM);
  },

  // All on the first page.
  116005: ({ hall, player, fields: { page } }) => {
    const own = [...tablesOf(hall).values()].filter(
      (table) => table.room.state !== OVER && (table.room.owner_id === player.user_id || seatOf(table, player)),
    );
    const row = ({ room: { bf_id, bf_pwd, game_id, owner_id, ju_shu, user_num }, seats }: Table) => {
      const user_id = seats.map(({ uid }) => uid);
      return { bf_id, bf_pwd, game_id, owner_id, ju_shu, user_max: user_num, user_id };
    };
    return { room_list: page > 0 ? [] : own.map(row) };
  },

  // Once more with the same players and rules.
  116019: ({ hall, player, fields }) => {
    const before = tablesOf(hall).get(fields.bf_id);
    if (!before) return refuse(FriendsError.NO_SUCH_ROOM);
    before.next ??= open(hall, before.room.owner_id, before.room);
    enter(hall, before.next, player);
    const { bf_id, game_id, state } = before.next.room;
    return { bf_id, game_id, state };
  },

  116040: () => ({ conf_list: [] }),
};
