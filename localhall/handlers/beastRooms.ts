import type { Opening } from '../../src/core/wire/hall/beastRooms.ts';
import { COINS } from '../../src/services/player/items.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { own, type Player, seconds } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { godBeastItem } from '../tables/godBeastItem.ts';
import { godBeastRoom } from '../tables/godBeastRoom.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { countOf, give, take } from './bagItems.ts';
import { computers } from './coinDesks.ts';

const HANDS = 3;
const BEASTS = 6;

const openings = (player: Player) => own<Opening[]>(player, 'beastRooms', () => []);
const rowOf = (room: number) => godBeastRoom.rows.find(({ roomid }) => roomid === room) as any;
const isOpen = ({ end, recv }: Opening) => end > seconds() && !recv;
const findOpen = (player: Player, room: number) => openings(player).find((one) => one.room_id === room && isOpen(one));

/** As when the player has the last of its key items. */
export function openBeastRoom(player: Player, room_id: number): void {
  const start = seconds();
  const end = start + rowOf(room_id).validTime;
  openings(player).push({ room_id, start, end, ju: 0, limit: HANDS, score: 0, recv: 0 });
}

function seat(hall: HallServer, { user_id }: Player, room_id: number): number[] {
  const { gameid, player_count } = rowOf(room_id);
  hall.setPlace(user_id, { room_id, game_id: gameid, play_type: BEASTS });
  return [user_id, ...computers(player_count - 1)];
}

/** Who has them all finds the room open. */
function dropBall(hall: HallServer, player: Player, coinRoom: number): void {
  const ball = godBeastItem.rows.find(({ roomid }) => roomid === coinRoom)?.lootItemId as number;
  const room = godBeastRoom.rows.find(({ keyItemId }) => keyItemId === ball) as any;
  if (!room || findOpen(player, room.roomid)) return;
  give(hall, player, [{ prop_id: ball, prop_num: 1 }]);
  const { roomid: room_id, keyItemNum: limit_num } = room;
  const ball_num = countOf(player, ball);
  hall.push(player.user_id, 45202, { room_id, ball_id: ball, change_num: 1, ball_num, limit_num });
  if (ball_num < limit_num) return;
  take(hall, player, [{ prop_id: ball, prop_num: limit_num }]);
  openBeastRoom(player, room_id);
}

export const events: PlayerEvents = {
  played: (hall, player, { room }, score) => {
    if (room && score > 0) dropBall(hall, player, room);
  },
};

export const handlers: Handlers = {
  145001: ({ player }) => {
    const rooms = openings(player).filter(isOpen);
    const state = ({ room_id, end, ju, limit, score }: Opening) => ({
      room_id,
      active: 1,
      expire_at: end,
      ju,
      ju_limit: limit,
      win_score: score,
    });
    return { data: Object.fromEntries(rooms.map((opening) => [opening.room_id, state(opening)])) };
  },

  145002: ({ hall, player, fields: { room_id } }) => {
    if (!findOpen(player, room_id)) return refuse(RoomError.ROOM_CLOSED);
    return { room_id, players: seat(hall, player, room_id) };
  },

  // More than the plain reward only a table can offer.
  145004: ({ hall, player, fields: { room_id } }) => {
    const opening = findOpen(player, room_id);
    if (!opening) return refuse(RoomError.ROOM_CLOSED);
    opening.recv = 1;
    hall.setPlace(player.user_id, {});
    give(hall, player, [{ prop_id: COINS, prop_num: opening.score }]);
    return { gold_num: opening.score };
  },

  145006: ({ player }) => ({ data: openings(player) }),
};
