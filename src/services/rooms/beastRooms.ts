import { PlayType } from '../../core/constants/PlayType.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { GodBeastRoomRow } from '../../core/state/rooms.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';

declare module '../../core/state/rooms.ts' {
  interface GodBeastRoomRow {
    roomname?: string;
    gameid?: number;
    player_count?: number;
    /** So many of the key item open it. */
    keyItemNum?: number;
    /** Its picture while it is open, and while it is closed. */
    roompic?: string;
    roomclosepic?: string;
    /** How its key is found. */
    keyinfo?: string;
    /** Said when it has just opened. */
    opendes?: string;
    /** Row of the rules. */
    helpinfo?: number;
    /** Which beast lives there, from 1. */
    godBeastLv?: number;
    /** Seconds for which it stays open. */
    validTime?: number;
    /** What is played for, and the most that a hand can bring. */
    base?: number;
    MaxCoins?: number;
    /** What each hand of a run costs, by those before it. */
    ticketsType?: number[];
    ticketsCounts?: number[];
  }
}

export type OpenRooms = HallReply<145001>['data'];

/** Leads to the table of the room; whether a hand can be played there says the server. */
export function enterBeastRoom({ roomid, gameid = 0, player_count }: GodBeastRoomRow): void {
  const play_type = PlayType.DIVINE_BEASTS;
  globalData.entergame = { isNormal: true, room_id: roomid, user_num: player_count, game_id: gameid, play_type };
  hub.deskManager.enter_game_scene(gameid);
}

/** When the open rooms close, in seconds, the first one first. */
export const closingsOf = (rooms: OpenRooms): number[] =>
  Object.values(rooms)
    .flatMap((room) => (room?.active === 1 ? room.expire_at : []))
    .sort((one, other) => one - other);
