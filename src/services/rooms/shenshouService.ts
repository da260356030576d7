import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { request } from '../../net/request.ts';
import './beastRooms.ts';
import { loadSeatInfo, seatPlayers } from './seats.ts';

declare module '../../hub.ts' {
  interface Hub {
    shenshouService: typeof shenshouService;
  }
}

/** Requests about the divine beast rooms. */
export const shenshouService = {
  /** Returns the open divine beast rooms by id, or null if the request failed. */
  getShenshouRoomList: async () => successOrNull(await retryUntilReply(() => request(Hall.getBeastRooms))),

  /** Joins the divine beast room and seats all players. Returns the reply as received. */
  async shensCreate(room_id: number) {
    const reply = await request(Hall.playInBeastRoom, { room_id }, { spends: true });
    const joined = successOrNull(reply);
    if (joined) enterJoinedRoom(room_id, joined);
    return reply;
  },

  /**
   * Claims the coins that the player has won in a divine beast room. `multi` is 1 or, if the player pays for a
   * multiplied reward, the factor.
   */
  getShenshouReward: (room_id: number, multi: number) =>
    request(Hall.claimBeastReward, { room_id, multi }, { spends: true }),

  /** Returns the player's history of divine beast rooms, or null if the request failed. */
  getShenshouRecordList: async () => successOrNull(await request(Hall.getBeastRoomRecords)),
};

/** Seats the players of the divine beast room, and starts the hand. */
function enterJoinedRoom(room: number, reply: { room_id: number; players: number[] }): void {
  globalData.init_game(D.godBeastRoom[room]?.gameid ?? globalData.gameID);
  globalData.enterCoinRoom(reply.room_id);
  if (!reply.players.length) return;

  globalData.store({ pNumMax: reply.players.length });
  for (const deskPlayer of seatPlayers(reply.players)) void loadSeatInfo(deskPlayer);
  // Start at once, because the table doesn't wait for names and portraits.
  eventMananger.sendEvent(EventName.GOLD_MATE_SUSS, [reply]);
}
