import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';
import type { Prop } from '../Prop.ts';

export const requests = defineRequests({
  /** Redeems a code that a streamer gives to their viewers. */
  119005: { exchange_code: 'text(40)' },
  /** Fetches the clubs, and the player's relation to each. */
  149001: null,
  149002: { id: 'int' },
  /** Fetches the club whose card each player has equipped, and when the card expires, in seconds. */
  149003: { user_id: 'int[]', game_id: 'int?', desk_id: 'int?' },
  /** Shares a streamer's hand with their club; `data` is JSON. */
  149004: { data: 'text(5000)', game_id: 'int' },
  /** Leaves the club. */
  149006: { id: 'int' },
  /** Equips the club's card, or takes it off if it is already equipped. */
  149007: { id: 'int' },
  /** Likes a shared post (1), or takes the like back (2). */
  149008: { id: 'int', log_id: 'int', opt: 'int' },
});

/** The player's relation to a club. */
export interface Club {
  id: number;
  /** 1 if the player leads the club. */
  type: number;
  /** Start and end of the player's card, in seconds. If the end is -1, the card never expires. */
  begin_time: number;
  end_time: number;
}

/** Something that the streamer has shared with their club. */
export interface Trend {
  log_id: number;
  /** A `SharedWin` as JSON. */
  data: string;
  /** Id of a row in the table `message`. */
  title_id: number;
  /** In seconds. */
  create_time: number;
  help_num: number;
  /** 1 if the player has liked it. */
  is_help: number;
}

const CARD = { type: 0, begin_time: 0, end_time: 0 };
const LIKES = { is_help: 0, help_num: 0 };

export const leftOut = {
  119005: { reward: [] },
  149001: { fanclub_list: [CARD] },
  149002: { info: { user_num: 0, logs: [LIKES] } },
  149003: { id: [], end_time: [] },
  149007: { id: 0 },
  149008: LIKES,
  49009: CARD,
} as const satisfies Record<number, DefaultFields>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    119005: { reward: Prop[] };
    149001: { fanclub_list: Club[] };
    149002: { info: { user_num: number; logs: Trend[] } };
    /** In the order of the requested players; 0 for a player without a card. */
    149003: { id: number[]; end_time: number[] };
    /** The club whose card is equipped after the request; 0 if there is none. */
    149007: { id: number };
    149008: { is_help: number; help_num: number };
  }
}
