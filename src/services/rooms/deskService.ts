import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { request } from '../../net/request.ts';
import { roomRow, ruleRow } from './roomRows.ts';

declare module '../../hub.ts' {
  interface Hub {
    deskService: typeof deskService;
  }
}
declare module '../../core/state/tableRecords.ts' {
  interface TableClient {
    /** Ends the desk when its players can't continue together. */
    desk_destroy(desk: { desk_id: number }): void;
    gameDesk?: object | null;
  }
}

/** Error codes of requests for a desk that need special handling. */
export const DeskError = {
  /** The balance is too low to change the desk. */
  NOT_ENOUGH_TO_CHANGE: 1013000,
  /** It is too late to cancel, because a desk was already found. */
  DESK_FOUND: 1013001,
  NOT_ENOUGH: 1013002,
  /** The player still sits at another desk. */
  AT_A_DESK: 1013016,
} as const;

interface DeskRequest {
  room_id: number;
  is_new?: number;
  target_anchor?: number;
  use_item_id?: number[];
}

interface ReadyRequest {
  room_id: number;
  desk_id: number;
  /** Always `SAME_PLAYERS`. */
  type: number;
}

/**
 * Whether the client is connected and logged in. After a dropped connection, the next login takes the player to the
 * right place.
 */
export const isOnline = () => globalData.netState && globalData.loginState;

/** Time limit for requesting a desk, in seconds. The server may need a while to find one. */
const DESK_TIMEOUT = 20;

/** Requests about coin rooms. Most return the response unchanged, or null if there was none. */
export const deskService = {
  /**
   * Requests a desk in a coin room, which then arrives as a push message. The next method does the same for the
   * make-ten game.
   */
  beginGold: (deskRequest: DeskRequest) => requestDesk(Hall.requestDesk, deskRequest),
  c10ttlbeginGold: (deskRequest: DeskRequest) => requestDesk(Hall.requestMakeTenDesk, deskRequest),

  /** Cancels the request for a desk. */
  exitGold: () => request(Hall.cancelDeskRequest),
  c10ttlexitGold: () => request(Hall.cancelMakeTenDeskRequest),

  /** Leaves the desk between two hands. */
  leaveDesk: () => request(Hall.leaveDesk, { desk_id: globalData.deskID, room_id: globalData.goldSiteID }),

  /** Returns the number of players in each of the rooms, in the same order. */
  getGoldPlayers: (room_list: number[]) => request(Hall.getPlayerCounts, { room_list }),

  /** Returns the total number of players in the rooms of these rule sets, or null if it is unknown. */
  async getHallEntranceCount(ruleIds: number[]): Promise<number | null> {
    const rooms = ruleIds.flatMap((id) => ruleRow(id)?.roomid ?? []);
    const reply = successOrNull(await deskService.getGoldPlayers(rooms));
    return reply?.player_count.reduce((sum, count) => sum + count, 0) ?? null;
  },

  /**
   * Fetches a player's balance in the room's currency. The balance is in the field `number` of the response, and
   * already includes what the player has won or lost in the running hand.
   */
  getGoldDeskFC: (room_id: number, user_id: number) =>
    request(Hall.getDeskBalance, { room_id, user_id, deskid: globalData.deskID }, { key: room_id }),

  /**
   * Reports that the player is ready for another hand. If the request fails, the result is null and, unless the client
   * is offline, the desk ends.
   */
  async readyGold(ready: ReadyRequest) {
    const reply = successOrNull(await request(Hall.playAgainAtDesk, ready));
    if (!reply && isOnline()) globalData.gameClient?.desk_destroy(ready);
    return reply;
  },

  get_desk_record: async ({ desk_id }: { desk_id: number }) =>
    successOrNull(await request(Hall.getDeskScores, { desk_id })),
};

/** Requests a desk in the room, or in the one that replaces it. Returns the response unchanged. */
async function requestDesk(
  message: typeof Hall.requestDesk | typeof Hall.requestMakeTenDesk,
  { room_id: chosenRoom, is_new = 0, target_anchor = 0, use_item_id = [] }: DeskRequest,
) {
  const room_id = roomRow(chosenRoom)?.BackRoomid || chosenRoom;
  const deskRequest = { room_id, is_new, target_anchor, use_item_id };
  const reply = await request(message, deskRequest, { timeout: DESK_TIMEOUT });
  if (successOrNull(reply)) globalData.init_game(roomRow(room_id)?.gameid ?? globalData.gameID);

  return reply;
}
