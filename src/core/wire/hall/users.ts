import { zeroDefaults } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';

const targetFields = { target_user_id: 'int', target_type: 'int?', index: 'int?' } as const;

/** Fields of equipped skins. The server leaves them out once the skin has expired. */
const EQUIPPED = zeroDefaults('chat_pop eff_paizhuo eff_paibei eff_hupai eff_chupai eff_daopai eff_special_opt title');

/** Default values for a player without coins. */
const NO_COINS = { gold_bean: 0 };

export const userMessages = defineMessages({
  getOwnUser: request(117001).returns<User>({ ...NO_COINS, holy_bean: 0, ...EQUIPPED }),
  getUserDetails: request(117003, targetFields).returns<User>(NO_COINS),
  getUser: request(117018, targetFields).returns<User>(NO_COINS),
  /** Fetches the data of a bot at the player's own table. */
  getTableBot: request(117099, targetFields).returns<User>(NO_COINS),
  /** Fetches a bot's name and results. `win_rate_2` is in hundredths of a percent. */
  getBotStatistics: request(117080, { uid: 'int' }).returns<{
    name: string;
    rule_data: { rule_id: number; total_count: number; win_rate_2: number }[];
  }>({ rule_data: [{ total_count: 0, win_rate_2: 0 }] }),
  /** Changes a field of the player's profile. `opt` says which one. */
  changeProfile: request(117017, {
    opt: 'int',
    head: 'text?',
    name: 'words(40)?',
    sex: 'int?',
    Intro: 'text(200)?',
    ip_address: 'text(40)?',
  }),
  /** Fetches a player's results by rule set. The reply has one entry for each, in the order of the request. */
  getGameStatistics: request(117035, { rule_ids: 'int[]' }).returns<{ data: Played[] }>({ data: [{ total_count: 0 }] }),
  /** Fetches names and portraits of players. The reply has one entry for each id, in the order of the request. */
  getUsers: request(117036, { user_id_list: 'int[]' }).returns<{
    user_list: { name: string; head: string; head_frame: number }[];
  }>({ user_list: [{ name: '', head: '', head_frame: 0 }] }),
  /** Fetches what the server has recorded about the player, newest first. Times are in seconds. */
  getPrivacyRecords: request(117045, {
    type: 'int',
    begin_time: 'int',
    end_time: 'int',
    count: 'int(100)',
  }).returns<RecordReply>(),
  /** Fetches the promotion code that links the player to a streamer. The reply contains it as JSON. */
  getPromotionCode: request(117046).returns<{ data: string }>(),
  /** Fetches the ids of the lessons that the player has finished. */
  getLessonProgress: request(117049, { uid: 'int?' }).returns<{ finishType: number[] }>(),
  /** Asks whether the player can skip advertisements. `to_do` is above 0 if so. */
  canSkipAdverts: request(117096).returns<{ to_do: number }>(),
  /** Sends a text to all players. The protocol defines this request, but the client doesn't send it. */
  sendBroadcast: request(112003, { nick: 'words(40)', content: 'words(200)' }),
  /** Reports where the player is, in degrees multiplied by 1,000,000 and as the code of the area. */
  reportLocation: request(123001, { lon: 'int', lat: 'int', location: 'int' }),
  /** Requests the gifts of the player's promotion code. */
  requestSupplies: request(139008),

  charmChanged: push<{ target_user_id: number; charm: number }>(17261, { charm: 0 }),
  /** A player has sent a text to all players. */
  broadcastReceived: push<{ nick: string; content: string }>(12101),
  /** A text for the news bar has arrived. */
  announcementReceived: push<Announcement>(12201),
});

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
  /** Share of the hands that the player has won, in hundredths of a percent. */
  win_rate?: number;
  max_multiple?: number;
  pai_data?: string;
}

export interface RecordReply {
  keys?: unknown;
  values?: unknown;
}

export interface Announcement {
  /** The id of a row in `marquee`, whose `text1` is the template of the announcement. */
  id: number;
  mtype: number;
  attr: (string | number)[];
}
