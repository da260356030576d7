import { globalData } from '../../core/state/GlobalData.ts';
import { request } from '../../net/request.ts';
import { done } from '../shared/replies.ts';
import { roomRow, ruleRow } from './roomRows.ts';

declare module '../../hub.ts' {
  interface Hub {
    deskService: typeof deskService;
  }
}
declare module '../../core/state/tableRecords.ts' {
  interface TableClient {
    /** The players of the desk can't go on together. */
    desk_destroy(desk: { desk_id: number }): void;
    gameDesk?: object | null;
  }
}

/** Refusals that have a meaning of their own. */
export const DeskError = {
  /** To change the desk. */
  NOT_ENOUGH_TO_CHANGE: 1013000,
  /** Too late to cancel: there is a desk. */
  DESK_FOUND: 1013001,
  NOT_ENOUGH: 1013002,
  /** The player still sits at another desk. */
  AT_A_DESK: 1013016,
} as const;

interface Wish {
  room_id: number;
  is_new?: number;
  target_anchor?: number;
  use_item_id?: number[];
}

interface Ready {
  room_id: number;
  desk_id: number;
  /** 2: the next hand with the same players. */
  type: number;
}

/** Where a line was lost the login that follows leads to where the player belongs. */
export const isOnline = () => globalData.netState && globalData.loginState;

/** Finding a desk may take the server a while. */
const PATIENCE = 20;

/** The requests about coin rooms. Where nothing else is said the reply comes as it is, null without one. */
export const deskService = {
  /** Asks for a desk, which then comes as a push; the next is the same for the make-ten game. */
  beginGold: (wish: Wish) => begin(113001, wish),
  c10ttlbeginGold: (wish: Wish) => begin(113027, wish),

  /** Takes the wish back. */
  exitGold: () => request(113002),
  c10ttlexitGold: () => request(113028),

  /** Gives the desk up between two hands. */
  leaveDesk: () => request(113011, { desk_id: globalData.deskID, room_id: globalData.goldSiteID }),

  /** `player_count` comes in the order of the rooms. */
  getGoldPlayers: (room_list: number[]) => request(113007, { room_list }),

  /** How many play by these rules together; null when nobody can tell. */
  async getHallEntranceCount(ruleIds: number[]): Promise<number | null> {
    const reply = done(await deskService.getGoldPlayers(ruleIds.flatMap((id) => ruleRow(id)?.roomid ?? [])));
    return reply?.player_count.reduce((sum, count) => sum + count, 0) ?? null;
  },

  /** `number` is what the player has of the second currency, as the desk counts it. */
  getGoldDeskFC: (room_id: number, user_id: number) =>
    request(113017, { room_id, user_id, deskid: globalData.deskID }, { key: room_id }),

  /** Without the server's consent the desk is over, and the answer null. */
  async readyGold(ready: Ready) {
    const reply = done(await request(113010, ready));
    if (!reply && isOnline()) globalData.gameClient?.desk_destroy(ready);
    return reply;
  },

  get_desk_record: async ({ desk_id }: { desk_id: number }) => done(await request(113023, { desk_id })),
};

async function begin(id: 113001 | 113027, { room_id, is_new = 0, target_anchor = 0, use_item_id = [] }: Wish) {
  const room = roomRow(room_id)?.BackRoomid || room_id;
  const wish = { room_id: room, is_new, target_anchor, use_item_id };
  const reply = await request(id, wish, { timeout: PATIENCE });
  if (done(reply)) globalData.gameID = roomRow(room)?.gameid ?? globalData.gameID;
  return reply;
}
