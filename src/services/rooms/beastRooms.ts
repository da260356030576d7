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
    /** How many key items it takes to open the room. */
    keyItemNum?: number;
    /** The room's picture while it is open, and while it is closed. */
    roompic?: string;
    roomclosepic?: string;
    /** Text that explains how to find the room's key. */
    keyinfo?: string;
    /** Text shown when the room has just opened. */
    opendes?: string;
    /** Row of the help texts with the room's rules. */
    helpinfo?: number;
    /** Number of the beast that lives in the room, from 1. */
    godBeastLv?: number;
    /** How long the room stays open, in seconds. */
    validTime?: number;
    /** The base stake, and the most coins that one hand can bring. */
    base?: number;
    MaxCoins?: number;
    /** Item and amount that each hand of a run costs, by the number of hands played before it. */
    ticketsType?: number[];
    ticketsCounts?: number[];
  }
}

type OpenRooms = HallReply<'getBeastRooms'>['data'];

/** Opens the room's table. The server decides whether the player can play there. */
export function enterBeastRoom({ roomid, gameid = 0, player_count }: GodBeastRoomRow): void {
  const play_type = PlayType.DIVINE_BEASTS;
  globalData.entergame = { isNormal: true, room_id: roomid, user_num: player_count, game_id: gameid, play_type };
  hub.deskManager.enter_game_scene(gameid);
}

/** Returns when the open rooms close, as timestamps in seconds, earliest first. */
export const closingTimes = (rooms: OpenRooms): number[] =>
  Object.values(rooms)
    .flatMap((room) => (room?.active === 1 ? room.expire_at : []))
    .sort((a, b) => a - b);
