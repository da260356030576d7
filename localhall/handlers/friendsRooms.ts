import { randomInt } from 'node:crypto';
import type { HallMessage } from '../../src/core/wire/defineMessages.ts';
import { type FriendsRoom, GONE, READY, RoomState, type Seat } from '../../src/core/wire/hall/friendsRooms.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { RULE_PANELS } from '../../src/hall/rooms/friends/panels.ts';
import { findDesk, isInTournament, newDeskId } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { sendMissedRoomResult } from '../missedPushes.ts';
import type { Player } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { FriendsError } from '../tables/friendsErrors.ts';
import { roomRule } from '../tables/roomRule.ts';
import { isBot } from './coinDesks.ts';
import { leaveCoinRooms } from './coinRooms.ts';

/** The data of a friend room, including the choices of the player who opened it. */
export type Room = Omit<FriendsRoom, 'ret' | 'err_id'>;

export interface Table {
  room: Room;
  seats: Seat[];
  /** User ids of everybody in the room, seated or not. There are more members than seats only if friends may watch. */
  members: Set<number>;
  /** User ids of everybody who has ever been in the room. Only they may go on in the next one. */
  visitors: Set<number>;
  /** The friend room in which the same players go on after this one has ended. */
  next?: Table;
  /** Who has last had the first seat, by user id, in games in which friends take turns on it. */
  lastFirst?: number;
}

export const FRIENDS_PLAY_TYPE = 1;
const NO_POSITION = 50_000_000;
/** Games without hidden information, which friends may watch. */
const WATCHABLE_GAMES = [4003];
const DEFAULT_CHOICES = { ju_shu: 1, play_type: 1, flg_ip: 0, flg_gps: 0, flg_ready: 0, flg_emo: 0 };

const tablesOf = perHall(() => new Map<number, Table>());

export const emptySeat = (site: number): Seat => ({
  site,
  uid: 0,
  ready: 0,
  score: 0,
  ip: '',
  gps_x: NO_POSITION,
  gps_y: NO_POSITION,
  u_netstate: 0,
});

/** The room that the request names, unless it has ended. */
export function tableOf({ hall, fields }: { hall: HallServer; fields: { bf_id: number } }): Table | undefined {
  const table = tablesOf(hall).get(fields.bf_id);
  return table?.room.state === RoomState.OVER ? undefined : table;
}

/**
 * Like `tableOf`, but only for players in the room. Only they may know its number, and the addresses and positions of
 * its players.
 */
export function joinedTableOf(call: Parameters<typeof tableOf>[0] & { player: Player }): Table | undefined {
  const table = tableOf(call);
  return table?.members.has(call.player.user_id) ? table : undefined;
}

const openTables = (hall: HallServer) =>
  [...tablesOf(hall).values()].filter(({ room }) => room.state !== RoomState.OVER);

/** The room that the player is in. */
export const ownTable = (hall: HallServer, { user_id }: Player) =>
  openTables(hall).find(({ members }) => members.has(user_id));

export const seatOf = (table: Table, { user_id }: Player) => table.seats.find(({ uid }) => uid === user_id);

/** The room's seats in the format that clients expect. It marks disconnected players. */
export const seatsOf = (hall: HallServer, { room, seats }: Table) => ({
  state: room.state,
  max_site: room.user_num,
  room_user: seats.map((seat) => {
    const isOffline = !!hall.players.find(seat.uid) && !hall.isOnline(seat.uid);
    return { ...seat, u_netstate: isOffline ? GONE : 0 };
  }),
});

/** Sends a push message to everybody in the room. */
export function sendToRoom<Message extends HallMessage>(
  hall: HallServer,
  table: Table,
  message: Message,
  content: Message['content'],
): void {
  for (const uid of table.members) hall.push(uid, message, content);
}

export const sendSeats = (hall: HallServer, table: Table) =>
  sendToRoom(hall, table, Hall.friendSeatsChanged, seatsOf(hall, table));

/**
 * Returns an unused room number. It never ends in 0, because such a number could be mistaken for one that still lacks
 * its last digit.
 */
function newRoomNumber(hall: HallServer): number {
  const usedNumbers = openTables(hall).map(({ room }) => room.bf_pwd);
  for (;;) {
    const number = randomInt(100_000, 1_000_000);
    if (number % 10 && !usedNumbers.includes(number)) return number;
  }
}

/**
 * Opens a room with the choices of the request. The sender's IP address and location are left out, because the room's
 * data is sent to all players in it.
 */
function openRoom(
  hall: HallServer,
  owner_id: number,
  { ip, gps_x, gps_y, ...choices }: Record<string, unknown>,
): Table {
  const bf_id = newDeskId(hall);
  const own = { bf_id, bf_pwd: newRoomNumber(hall), owner_id, state: RoomState.WAITING, curr_ju: 0 };
  const room = { ...DEFAULT_CHOICES, ...choices, ...own } as Room;
  const seats = Array.from({ length: room.user_num }, (_, site) => emptySeat(site));
  const table = { room, seats, members: new Set<number>(), visitors: new Set<number>() };
  tablesOf(hall).set(bf_id, table);

  return table;
}

/** Adds a player to the room. From now on, their next login leads here. */
function addMember(hall: HallServer, table: Table, player: Player): void {
  const { user_id } = player;
  const { bf_id, game_id } = table.room;
  leaveCoinRooms(hall, player);
  if (!table.members.has(user_id)) removeBots(hall, table);
  table.members.add(user_id);
  table.visitors.add(user_id);
  hall.setPlace(user_id, { desk_id: bf_id, game_id, play_type: FRIENDS_PLAY_TYPE });
}

/** Bots that joined in place of invited friends, because nobody receives invitations here. */
const botsAt = ({ seats }: Table) => seats.filter(({ uid }) => isBot(uid));

/** How many seats are left, with one reserved for every member. Negative if a member has no seat. */
export const seatsLeft = (table: Table) => table.room.user_num - table.members.size - botsAt(table).length;

/**
 * Removes the bots when a friend has joined after all. Otherwise, the game could begin with a bot before the last friend
 * arrives. Further invitations bring bots again.
 */
function removeBots(hall: HallServer, table: Table): void {
  const bots = botsAt(table);
  if (!bots.length || table.room.state !== RoomState.WAITING) return;
  for (const seat of bots) Object.assign(seat, emptySeat(seat.site));
  sendSeats(hall, table);
}

/**
 * Seats the bots of the previous room in the next one, so that the player doesn't have to invite them again. Seats of
 * friends stay free for them.
 */
function bringBots(hall: HallServer, previous: Table, next: Table): void {
  for (const { uid, site, gps_x, gps_y } of botsAt(previous)) {
    const isSeated = next.seats.some((seat) => seat.uid === uid);
    const freeSeat = [next.seats[site]!, ...next.seats].find((seat) => !seat.uid);
    if (freeSeat && !isSeated && seatsLeft(next) > 0) Object.assign(freeSeat, { uid, ready: READY, gps_x, gps_y });
  }
  sendSeats(hall, next);
}

export function removeMember(hall: HallServer, table: Table, uid: number): void {
  table.members.delete(uid);
  const player = hall.players.find(uid);
  if (player?.place.desk_id === table.room.bf_id) hall.setPlace(uid, {});
}

/** Ends the room and frees its players. */
export function closeRoom(hall: HallServer, table: Table): void {
  table.room.state = RoomState.OVER;
  findDesk(hall, table.room.bf_id)?.stop();
  for (const uid of table.members) removeMember(hall, table, uid);
}

/** Takes the player out of the room and frees their seat. The room ends when the last player has left. */
export function leaveRoom(hall: HallServer, table: Table, player: Player): void {
  const seat = seatOf(table, player);
  removeMember(hall, table, player.user_id);
  if (seat) Object.assign(seat, emptySeat(seat.site));
  if (table.members.size) sendSeats(hall, table);
  else closeRoom(hall, table);
}

/** The error id if the player may not enter; 0 if they may. */
function entryError(hall: HallServer, table: Table | undefined, player: Player): number {
  if (!table) return FriendsError.NO_SUCH_ROOM;
  if (isInTournament(player)) return FriendsError.IN_TOURNAMENT;

  const own = ownTable(hall, player);
  if (own === table) return 0;
  if (own) return FriendsError.IN_ANOTHER_ROOM;
  if (WATCHABLE_GAMES.includes(table.room.game_id)) return 0;
  if (table.room.state === RoomState.PLAYING) return FriendsError.PLAYING;

  return table.members.size >= table.room.user_num ? FriendsError.ROOM_FULL : 0;
}

/**
 * The rooms that the friends hall lists for the player: the one that they are in, or else those that they have left and
 * can enter again.
 */
function listedTables(hall: HallServer, player: Player): Table[] {
  const own = ownTable(hall, player);
  if (own) return [own];

  return openTables(hall).filter((table) => {
    const { owner_id, game_id } = table.room;
    const hasLeft = table.visitors.has(player.user_id);
    // After a login, clients return to a listed room if it belongs to the player, even if they have left it.
    const isOwner = owner_id === player.user_id;
    // Rooms for puzzles aren't part of the friends hall.
    const isInFriendsHall = !!RULE_PANELS[game_id];
    return hasLeft && !isOwner && isInFriendsHall && !entryError(hall, table, player);
  });
}

/**
 * The numbers of players with whom friends can play a game: those that its options offer. Games without options, such as
 * card games, need as many as in their coin rooms.
 */
function playerCountsOf(game: number): readonly number[] {
  const panel = RULE_PANELS[game];
  if (!panel) return roomRule.rows.flatMap(({ gameid, personnum }) => (gameid === game ? Number(personnum) : []));
  const choices = panel.groups.flatMap((group) => ('field' in group && group.field === 'user_num' ? group.values : []));
  return choices.length ? choices : [panel.defaults.user_num];
}

export const handlers: Handlers = {
  createFriendRoom: ({ hall, player, fields }) => {
    // With 0 hands, none would be the last one, so the room would never end.
    const { ju_shu: handCount = DEFAULT_CHOICES.ju_shu } = fields;
    const isPlayable = handCount > 0 && playerCountsOf(fields.game_id).includes(fields.user_num);
    if (!isPlayable) return refuse(FriendsError.WRONG_ROOM);
    if (isInTournament(player)) return refuse(FriendsError.IN_TOURNAMENT);
    if (ownTable(hall, player)) return refuse(FriendsError.IN_ANOTHER_ROOM);
    const table = openRoom(hall, player.user_id, fields);
    addMember(hall, table, player);
    return { bf_id: table.room.bf_id };
  },

  // Finds the room by its number. `bf_id` is 0 if the player has typed in the number, because the id isn't known then.
  joinFriendRoom: ({ hall, player, fields: { bf_id: roomId, bf_pwd: roomNumber } }) => {
    const isRequested = ({ room }: Table) => room.bf_pwd === roomNumber && (!roomId || room.bf_id === roomId);
    const table = openTables(hall).find(isRequested);
    const error = entryError(hall, table, player);
    if (!table || error) return refuse(error);

    const { game_id, rule, state } = table.room;
    // Sent as `user_state`. If it is 1, the client requests the whole table.
    const isInProgress = table.members.has(player.user_id) || state === RoomState.PLAYING;
    addMember(hall, table, player);

    return { bf_id: table.room.bf_id, game_id, rule, user_state: Number(isInProgress) };
  },

  leaveFriendRoom: (call) => {
    const { hall, player } = call;
    const table = tableOf(call);
    if (!table) return refuse(FriendsError.NO_SUCH_ROOM);

    const isPlaying = !!seatOf(table, player) && table.room.state === RoomState.PLAYING;
    if (isPlaying) return refuse(FriendsError.PLAYING);

    leaveRoom(hall, table, player);

    return {};
  },

  getFriendRoom: (call) => {
    const { hall, player, fields } = call;
    const table = joinedTableOf(call);
    if (table) return table.room;
    // A friend room may have ended in the meantime. Without this, every login would still lead there.
    if (player.place.desk_id === fields.bf_id) hall.setPlace(player.user_id, {});
    return refuse(FriendsError.NO_SUCH_ROOM);
  },

  // All rooms are on the first page (0), because there are only a few.
  getOwnFriendRooms: ({ hall, player, fields: { page } }) => {
    // Clients send this request after a login. If they are still at the table of a room that has ended, they leave it as
    // soon as they get this reply, unless they have received the room's result.
    sendMissedRoomResult(hall, player);
    const tables = page > 0 ? [] : listedTables(hall, player);
    const room_list = tables.map(({ room, seats }) => {
      const { bf_id, bf_pwd, game_id, owner_id, ju_shu, user_num } = room;
      return { bf_id, bf_pwd, game_id, owner_id, ju_shu, user_max: user_num, user_id: seats.map(({ uid }) => uid) };
    });
    return { room_list };
  },

  // Lets a player go on in another room with the same rules. The first player who requests it opens and owns it.
  reopenFriendRoom: ({ hall, player, fields }) => {
    const previous = tablesOf(hall).get(fields.bf_id);
    if (!previous?.visitors.has(player.user_id)) return refuse(FriendsError.NO_SUCH_ROOM);

    const isNextOpen = previous.next && previous.next.room.state !== RoomState.OVER;
    if (!isNextOpen) {
      previous.next = openRoom(hall, player.user_id, previous.room);
      previous.next.lastFirst = previous.lastFirst;
    }

    const nextTable = previous.next!;
    const error = entryError(hall, nextTable, player);
    if (error) return refuse(error);

    addMember(hall, nextTable, player);
    bringBots(hall, previous, nextTable);
    const { bf_id, game_id, state } = nextTable.room;

    return { bf_id, game_id, state };
  },

  getFriendRoomFees: () => ({ conf_list: [] }),
};
