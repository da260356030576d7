import { type DefaultFields, zeroDefaults } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';

const targetFields = { target_user_id: 'int', target_type: 'int?', index: 'int?' } as const;

export const requests = defineRequests({
  117001: null,
  117003: targetFields,
  117018: targetFields,
  /** Fetches the data of a bot at the player's own table. */
  117099: targetFields,
  117080: { uid: 'int' },
  /** `opt` says what changes. */
  117017: {
    opt: 'int',
    head: 'text?',
    name: 'words(40)?',
    sex: 'int?',
    Intro: 'text(200)?',
    ip_address: 'text(40)?',
  },
  117035: { rule_ids: 'int[]' },
  117036: { user_id_list: 'int[]' },
  /** Fetches what the server has recorded about the player, newest first. Times are in seconds. */
  117045: { type: 'int', begin_time: 'int', end_time: 'int', count: 'int(100)' },
  117046: null,
  117049: { uid: 'int?' },
  117096: null,
  112003: { nick: 'words(40)', content: 'words(200)' },
  123001: { lon: 'int', lat: 'int', location: 'int' },
  139008: null,
});

/** Fields of equipped skins. The server leaves them out once the skin has expired. */
const EQUIPPED = zeroDefaults('chat_pop eff_paizhuo eff_paibei eff_hupai eff_chupai eff_daopai eff_special_opt title');
/** A player without coins. */
const NO_COINS = { gold_bean: 0 };

export const leftOut = {
  117001: { ...NO_COINS, holy_bean: 0, ...EQUIPPED },
  117018: NO_COINS,
  117099: NO_COINS,
  117035: { data: [{ total_count: 0 }] },
  117036: { user_list: [{ name: '', head: '', head_frame: 0 }] },
  17020: { cur_value: 0 },
  17057: { vip_level: 0, vip_exp: 0 },
  17094: { account_exp: 0 },
  17254: { score: 0 },
  17261: { charm: 0 },
} as const satisfies Record<number, DefaultFields>;

/** The data that players see of each other. */
interface User {
  name: string;
  head?: string;
  sex: number;
  gold_bean: number;
  [field: string]: unknown;
}

export interface Played {
  rule_id: number;
  total_count: number;
  /** In hundredths of a percent. */
  win_rate?: number;
  max_multiple?: number;
  pai_data?: string;
}

export interface RecordReply {
  keys?: unknown;
  values?: unknown;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    117001: User;
    117003: User;
    117018: User;
    117099: User;
    /** `win_rate_2` is in hundredths of a percent. */
    117080: { name: string; rule_data: { rule_id: number; total_count: number; win_rate_2: number }[] };
    /** One entry for each rule, in the order of the request. */
    117035: { data: Played[] };
    /** One entry for each id, in the order of the request. */
    117036: { user_list: { name: string; head: string; head_frame: number }[] };
    117045: RecordReply;
    /** JSON with the promotion code that links the player to a streamer. */
    117046: { data: string };
    117049: { finishType: number[] };
    /** Above 0 if pictures may be saved without watching an advertisement. */
    117096: { to_do: number };
  }
}
