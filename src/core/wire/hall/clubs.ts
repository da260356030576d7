import { describe, type RequestsOf } from '../fieldKinds.ts';
import type { Blank } from '../leftOut.ts';
import type { Prop } from '../Prop.ts';

export const requests = describe({
  /** Redeems what a streamer tells his viewers. */
  119005: { exchange_code: 'text(40)' },
  /** The clubs, and how the player stands to each. */
  149001: null,
  149002: { id: 'int' },
  /** Which club's cards players wear, and when each ends (seconds). */
  149003: { user_id: 'int[]', game_id: 'int?', desk_id: 'int?' },
  /** A streamer shows his club a hand; `data` is JSON. */
  149004: { data: 'text(5000)', game_id: 'int' },
  /** Leaves the club. */
  149006: { id: 'int' },
  /** Wears its card, or takes it off. */
  149007: { id: 'int' },
  /** Likes what was shared (1), or takes that back (2). */
  149008: { id: 'int', log_id: 'int', opt: 'int' },
});

/** How the player stands to a club. */
export interface Club {
  id: number;
  /** 1: he leads it. */
  type: number;
  /** Of his card, in seconds; an end of -1 never comes. */
  begin_time: number;
  end_time: number;
}

/** Something that the streamer has shared with his club. */
export interface Trend {
  log_id: number;
  /** JSON of a `SharedWin`. */
  data: string;
  /** Of the table `message`. */
  title_id: number;
  /** Seconds. */
  create_time: number;
  help_num: number;
  /** 1: the player likes it. */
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
} as const satisfies Record<number, Blank>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    119005: { reward: Prop[] };
    149001: { fanclub_list: Club[] };
    149002: { info: { user_num: number; logs: Trend[] } };
    /** In the order asked; 0 for none. */
    149003: { id: number[]; end_time: number[] };
    /** The club whose card is worn afterwards; 0 for none. */
    149007: { id: number };
    149008: { is_help: number; help_num: number };
  }
}
