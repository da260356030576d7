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
    /** How many key items it takes to open the divine beast room. */
    keyItemNum?: number;
    /** The picture of the divine beast room while it is open, and while it is closed. */
    roompic?: string;
    roomclosepic?: string;
    /** Text that explains how to find the key of the divine beast room. */
    keyinfo?: string;
    /** Text shown when the divine beast room has just opened. */
    opendes?: string;
    /** Row of the help texts with the rules of the divine beast room. */
    helpinfo?: number;
    /** Number of the beast that lives in the room, starting at 1. */
    godBeastLv?: number;
    /** How long the divine beast room stays open, in seconds. */
    validTime?: number;
    /** The base stake, and the maximum number of coins that one hand can bring. */
    base?: number;
    MaxCoins?: number;
    /** Item and amount that each hand costs, by the number of hands already played while the room is open. */
    ticketsType?: number[];
    ticketsCounts?: number[];
  }
}

type OpenRooms = HallReply<'getBeastRooms'>['data'];

/** Opens the table of a divine beast room. The server decides whether the player can play there. */
export function enterBeastRoom({ roomid, gameid = 0, player_count }: GodBeastRoomRow): void {
  const play_type = PlayType.DIVINE_BEASTS;
  globalData.chooseRoom({ isNormal: true, room_id: roomid, user_num: player_count, game_id: gameid, play_type });
  hub.deskManager.enter_game_scene(gameid);
}

/** Returns when the open divine beast rooms close, as timestamps in seconds, earliest first. */
export const closingTimes = (rooms: OpenRooms): number[] =>
  Object.values(rooms)
    .flatMap((room) => (room?.active === 1 ? room.expire_at : []))
    .sort((a, b) => a - b);
