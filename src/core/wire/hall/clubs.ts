import type { Club, Trend } from '../../../hall/company/anchors/clubs/clubs.ts';
import type { Prop } from '../../../services/player/items.ts';
import { describe, type RequestsOf } from '../fieldKinds.ts';

export const requests = describe({
  /** Redeems what a streamer tells his viewers. */
  119005: { exchange_code: 'text(40)' },
  /** The clubs, and how the player stands to each. */
  149001: {},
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
