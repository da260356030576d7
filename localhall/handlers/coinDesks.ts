import { randomInt } from 'node:crypto';
import { COINS } from '../../src/services/player/items.ts';
import type { HallServer } from '../HallServer.ts';
import { type Call, type Handlers, refuse } from '../handler.ts';
import { openTable } from '../mahjong/openTable.ts';
import { own, type Player, seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { roomRule } from '../tables/roomRule.ts';
import { handlers as bag, give } from './bagItems.ts';

interface Desk {
  id: number;
  room: number;
  /** By seat. */
  players: number[];
  /** Who doubled his score. */
  doubled: number[];
  /** The hand is over and the players are free; they may go on together. */
  isOver: boolean;
  /** Of each hand, by seat. */
  scores: number[][];
}

const FIRST_COMPUTER = 100_000;
const LAST_COMPUTER = 499_000;
/** What a computer player has. */
export const computerBalance = (uid: number) => 20_000 + (uid % 100) * 1000;
export const SECOND_CURRENCY = 16;
const FIRST_CARD = 9;
/** So many hands are remembered. */
const RECORDS = 30;
/** Seconds for a player in the shop. */
const SHOPPING = 30;

const desksOf = perHall(() => new Map<number, Desk>());

export const rowOf = (room: number) => roomRule.rows.find(({ roomid }) => roomid === room) as any;

/** The player's stay in coin rooms; `hands` counts those he has finished, by rule; `records` has the last ones. */
export const stayOf = (player: Player) =>
  own(player, 'coinRooms', () => ({
    lastRoom: 0,
    isDoubled: false,
    hands: {} as Record<number, number>,
    records: [] as object[],
  }));

/** How many of an item the player has. */
export function countOf(player: Player, item: number): number {
  if (item === COINS) return player.user.gold_bean;
  const { data } = bag[105003]({ player } as Call) as { data: { item_id: number; num: number }[] };
  return data.find(({ item_id }) => item_id === item)?.num ?? 0;
}

/** What somebody has of the room's currency. */
export function balanceIn(hall: HallServer, uid: number, room: number): number {
  const player = hall.players.find(uid);
  return player ? countOf(player, currencyOf(room)) : computerBalance(uid);
}

const currencyOf = (room: number) => (rowOf(room)?.ruletype === 1 ? SECOND_CURRENCY : COINS);

export function computers(count: number): number[] {
  const first = randomInt(FIRST_COMPUTER, LAST_COMPUTER);
  return Array.from({ length: count }, (_, at) => first + at);
}

/** The desk at which the player sits; none once its hand is over. */
export function deskOf(hall: HallServer, player: Player): Desk | undefined {
  const desk = desksOf(hall).get(player.place.desk_id);
  return desk?.players.includes(player.user_id) ? desk : undefined;
}

/** Seats the players, with computers on the empty chairs. */
export function openDesk(hall: HallServer, room: number, users: Player[]): void {
  const desks = desksOf(hall);
  const players = users.map(({ user_id }) => user_id);
  players.push(...computers(rowOf(room).personnum - players.length));
  // Nobody always has the first seat.
  players.push(...players.splice(0, randomInt(players.length)));
  const desk = { id: Math.max(0, ...desks.keys()) + 1, room, players, doubled: [], isOver: false, scores: [] };
  desks.set(desk.id, desk);
  start(hall, desk);
}

function start(hall: HallServer, desk: Desk): void {
  const { id: desk_id, room: room_id, players } = desk;
  desk.isOver = false;
  desk.doubled = [];
  const found = { desk_id, room_id, show_room_id: 0, is_mix: 0, shadow_players: [], players };
  for (const player of playersAt(hall, desk)) {
    const stay = stayOf(player);
    if (stay.isDoubled) desk.doubled.push(player.user_id);
    Object.assign(stay, { lastRoom: room_id, isDoubled: false });
    hall.setPlace(player.user_id, { desk_id, room_id, game_id: rowOf(room_id).gameid });
    hall.push(player.user_id, 13007, found);
  }
  openTable(hall, { ...found, players }, rowOf(room_id), {
    balanceOf: (uid) => balanceIn(hall, uid, room_id),
    end: (scores) => endHand(hall, desk_id, scores),
  });
}

const playersAt = (hall: HallServer, { players }: Desk) => players.flatMap((uid) => hall.players.find(uid) ?? []);

/** Pays out a hand, tells the result and frees the players. Nobody loses more than he has. */
export function endHand(hall: HallServer, deskId: number, scores: number[]): void {
  const desk = desksOf(hall).get(deskId)!;
  const { room, players, doubled } = desk;
  hall.tables.delete(deskId);
  const results = players.map((user_id, seat) => {
    const player = hall.players.find(user_id);
    const init_score = balanceIn(hall, user_id, room);
    const real_score = Math.max(scores[seat], -init_score);
    if (player) give(hall, player, [{ prop_id: currencyOf(room), prop_num: real_score }]);
    return { user_id, init_score, real_score, is_double: doubled.includes(user_id) ? 1 : 0 };
  });
  desk.isOver = true;
  desk.scores.push(results.map(({ real_score }) => real_score));
  for (const { user_id } of playersAt(hall, desk)) {
    const is_win = results.some((result) => result.user_id === user_id && result.real_score > 0) ? 1 : 0;
    const { hands, records } = stayOf(hall.players.find(user_id)!);
    const score = results.find((result) => result.user_id === user_id)!.real_score;
    const result = score > 0 ? 1 : score < 0 ? 2 : 3;
    records.unshift({
      result,
      room_id: room,
      desk_id: deskId,
      end_time: seconds(),
      score,
      consume_type: currencyOf(room),
    });
    records.splice(RECORDS);
    const { playId } = rowOf(room);
    hands[playId] = (hands[playId] ?? 0) + 1;
    hall.setPlace(user_id, {});
    hall.push(user_id, 13008, { players: results, is_last_ju: 1, is_win });
  }
}

function leave({ hall, player }: Call): object {
  if (deskOf(hall, player)) hall.setPlace(player.user_id, {});
  return {};
}

export const handlers: Handlers = {
  // Doubles the next hand: 8 for an advertisement, 9 with the room's cards.
  113003: ({ hall, player, fields: { room_id, item_type } }) => {
    const [card, need] = rowOf(room_id)?.itemuse ?? [];
    if (item_type === FIRST_CARD) {
      if (!card || countOf(player, card) < need) return refuse(RoomError.NO_CARDS);
      give(hall, player, [{ prop_id: card, prop_num: -need }]);
    }
    stayOf(player).isDoubled = true;
    return {};
  },

  // Once more with the same players, as long as nobody else has to agree.
  113010: ({ hall, player, fields: { desk_id } }) => {
    const desk = desksOf(hall).get(desk_id);
    const isAlone = desk?.isOver && playersAt(hall, desk).every((other) => other === player);
    if (!isAlone || player.place.desk_id) return refuse(RoomError.NO_SUCH_DESK);
    start(hall, desk);
    return {};
  },

  // How everybody at the table is doing.
  113008: ({ hall, player }) => {
    const desk = deskOf(hall, player);
    if (!desk) return refuse(RoomError.NO_SUCH_DESK);
    const stateOf = (user_id: number) => ({
      user_id,
      is_double: Number(desk.doubled.includes(user_id)),
      is_online: Number(user_id < LAST_COMPUTER || hall.isOnline(user_id)),
      revive_coin_num: 0,
      state: 1,
      target: 0,
      is_anchor: 0,
    });
    return { players: desk.players.map(stateOf) };
  },

  117050: ({ hall, player, fields: { target_user_id } }) => ({
    game_record_list: stayOf(hall.players.find(target_user_id) ?? player).records,
  }),

  113011: leave,
  113014: leave,
  113017: ({ hall, fields: { room_id, user_id } }) => ({ number: balanceIn(hall, user_id, room_id) }),

  // Off to the shop in the middle of a hand: the others wait.
  113022: ({ hall, player }) => {
    const desk = deskOf(hall, player);
    if (!desk) return refuse(RoomError.NO_SUCH_DESK);
    for (const other of playersAt(hall, desk)) {
      if (other !== player) hall.push(other.user_id, 46102, { wait_to: seconds() + SHOPPING });
    }
    return {};
  },

  113023: ({ hall, fields: { desk_id } }) => {
    const desk = desksOf(hall).get(desk_id);
    if (!desk) return refuse(RoomError.NO_SUCH_DESK);
    return { user_list: desk.players, score_list: desk.scores.map((hand) => hand.map((score) => ({ score }))) };
  },
};
