import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';

const targetFields = { target_user_id: 'int', target_type: 'int?', index: 'int?' } as const;

/** Fields of equipped skins. The server leaves them out once the skin has expired. */
const EQUIPPED: DefaultsOf<User> = {
  chat_pop: 0,
  eff_paizhuo: 0,
  eff_paibei: 0,
  eff_hupai: 0,
  eff_chupai: 0,
  eff_daopai: 0,
  eff_special_opt: 0,
  title: 0,
};

export const userMessages = defineMessages({
  getOwnUser: request(117001).returns<Partial<User>>({ gold_bean: 0, holy_bean: 0, quenti_score: 0, ...EQUIPPED }),
  getUserDetails: request(117003, targetFields).returns<Partial<User>>({ gold_bean: 0 }),
  getUser: request(117018, targetFields).returns<Partial<User>>({ gold_bean: 0 }),
  /** Fetches the data of a bot at the player's own table. */
  getTableBot: request(117099, targetFields).returns<Partial<User>>({ gold_bean: 0 }),
  /** Fetches a bot's name and results. `win_rate_2` is in hundredths of a percent. */
  getBotStatistics: request(117080, { uid: 'int' }).returns<{
    name: string;
    rule_data: { rule_id: number; total_count: number; win_rate_2: number }[];
  }>({ rule_data: [{ total_count: 0, win_rate_2: 0 }] }),
  /** Changes a field of the player's profile. `opt` says which one: 1 `head`, 2 `name`, 3 `sex`, 5 `ip_address`. */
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

/** The data that players see of each other. Servers may leave out any of these fields. */
export interface User {
  name: string;
  /** Address of the portrait; empty if there is none. */
  head: string;
  /** 1 for a male player. */
  sex: number;
  /** Coins, diamonds, and the currency of the battle rooms. */
  gold_bean: number;
  holy_bean: number;
  quenti_score: number;
  /** The portrait of the external account with which the player signed in. */
  third_head: string;
  telephone: string;
  ip_address: string;
  account_level: number;
  account_exp: number;
  vip_level: number;
  /** The amount that the player has paid so far, in hundredths of a yuan. */
  vip_exp: number;
  city_grade: number;
  /** The number of hands that the player has ever played. */
  all_ju: number;
  charm: number;
  /** 1 if the player is a streamer. */
  is_anchor: number;
  a_star: number;
  assistant_id: number;
  a_id: number;
  master: number;
  assistant_status_4: number;

  // The skins that the player has equipped, as IDs of `itemDress`.
  head_frame: number;
  chat_pop: number;
  eff_hall: number;
  eff_paizhuo: number;
  eff_paibei: number;
  eff_hupai: number;
  eff_chupai: number;
  eff_daopai: number;
  eff_special_opt: number;
  eff_gocard: number;
  eff_hand: number;
  eff_ten_room: number;
  voice_pack: number;
  /** The equipped voice pack, by game ID. */
  voice_pack_v2: Record<number, number>;
  /** The equipped title; undefined until the server has sent the player's data. */
  title: number | undefined;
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
