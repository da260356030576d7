import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';
import type { ChatPush, ThrownItem, WinValue } from './coinRooms.ts';

const room = { bf_id: 'int' } as const;
const SEAT: DefaultsOf<Seat> = { site: 0, uid: 0, ready: 0, score: 0, ip: '', gps_x: 0, gps_y: 0, u_netstate: 0 };
const SEATS: DefaultsOf<Seats> = { state: 0, room_user: [SEAT] };
const ROOM: DefaultsOf<FriendsRoom> = {
  rule: [],
  state: 0,
  curr_ju: 0,
  flg_ip: 0,
  flg_gps: 0,
  flg_ready: 0,
  flg_emo: 0,
};
const SCORES: DefaultsOf<RoomScores> = { list: [{ user_id: 0, score: [] }] };

export const friendRoomMessages = defineMessages({
  createFriendRoom: request(116001, {
    game_id: 'int',
    user_num: 'int',
    last_key: 'int?',
    di_jin: 'int?',
    ju_shu: 'int?',
    play_type: 'int?',
    pay_type: 'int?',
    rule_num: 'int?',
    rule: 'int[]',
    flg_ip: 'int?',
    flg_gps: 'int?',
    flg_gps_out: 'int?',
    flg_emo: 'int?',
    flg_ready: 'int?',
    flg_voice: 'int?',
    ip: 'text(100)?',
    gps_x: 'number?',
    gps_y: 'number?',
    model: 'int?',
    voice_call: 'int?',
    flg_site: 'int?',
    match_entry_id: 'int?',
    desk_match_id: 'int?',
    is_mj_creator: 'int?',
    mj_name: 'text(100)?',
    trusteeship: 'int?',
    enter_type: 'int?',
    gf_rule: 'any?',
  }).returns<{ bf_id: number }>(),
  /**
   * Joins a friend room. If `bf_id` is 0, the server finds the room by its number in `bf_pwd`. `user_state` is 1 if the
   * player was already in the room or the game has begun.
   */
  joinFriendRoom: request(116002, { ...room, bf_pwd: 'int', enter: 'int?' }).returns<{
    bf_id: number;
    game_id: number;
    rule: number[];
    user_state: number;
  }>({ rule: [], user_state: 0 }),
  /** Leaves a friend room. The make-ten game sends `opt` 1 where all others send `exit` 0. */
  leaveFriendRoom: request(116003, { ...room, exit: 'int?', opt: 'int?' }),
  getFriendRoom: request(116004, room).returns<Omit<FriendsRoom, 'ret' | 'err_id'>>(ROOM),
  /** Fetches the open friend rooms that the player has joined. */
  getOwnFriendRooms: request(116005, { page: 'int', page_num: 'int' }).returns<{ room_list: ListedRoom[] }>({
    room_list: [{ user_id: [] }],
  }),
  takeFriendSeat: request(116011, { ...room, bf_site: 'int', ip: 'text(100)' }),
  leaveFriendSeat: request(116012, { ...room, bf_site: 'int' }).returns<{ bf_site: number }>({ bf_site: 0 }),
  getFriendSeats: request(116013, room).returns<Seats>(SEATS),
  /** Votes on closing the friend room: `opt` 0 requests it, 1 agrees, 2 refuses. */
  voteOnClosingRoom: request(116014, { ...room, opt: 'int' }).returns<{ bf_id: number }>(),
  /**
   * Lets the player go on in another friend room with the same rules. The first player who requests it opens the room.
   */
  reopenFriendRoom: request(116019, room).returns<{ bf_id: number; game_id: number; state: number }>({ state: 0 }),
  /**
   * Reports whether the player is ready for the first hand: `opt` 1 means ready, 2 not ready. `use_item_id` lists the
   * items to use in the game.
   */
  setReadyInFriendRoom: request(116036, { ...room, opt: 'int', use_item_id: 'int[]?' }),
  getFriendRoomFees: request(116040, { gameId: 'int' }).returns<{ conf_list: unknown[] }>(),
  /** Requests the state of the vote on closing the friend room, which arrives as a push message. */
  requestClosingVote: request(116049),
  /** Sends the player's position in degrees, multiplied by 100,000. */
  updateFriendPosition: request(116048, { ...room, gps_x: 'number', gps_y: 'number', uid: 'int?' }),
  /** Like `chatAtDesk`, but in a friend room. */
  chatInFriendRoom: request(116058, { ...room, content: 'text', msg_type: 'int' }),
  throwItemInFriendRoom: request(116059, { ...room, goods_id: 'int', target_user_id: 'int' }),
  /** Fetches friend rooms that have ended, the newest first. */
  getFriendRoomRecords: request(116060, {
    begin_time: 'int?',
    end_time: 'int?',
    count: 'int(100)?',
    day_type: 'int?',
    time_type: 'int?',
    game_ids: 'int[]?',
    desk_id: 'int?',
    to_uid: 'int?',
    match_entry_id: 'int?',
  }).returns<{ room_record_list: FriendsRecord[] }>({
    room_record_list: [{ user_list: [{ score: 0 }], score_list: [{ score: [] }] }],
  }),
  /** Reports that the player has shared the friend room, so that others may join. */
  reportFriendRoomShared: request(116071, room),
  getFriendRoomScores: request(116094, room).returns<RoomScores>(SCORES),

  friendSeatsChanged: push<Seats>(16013, SEATS),
  /** A vote on closing the friend room has changed. */
  closingVoteChanged: push<ClosingVote>(16014, { time: 0, room_user: [{ uid: 0, state: 0 }] }),
  /** The friend room has ended, after at least one hand. */
  friendRoomSettled: push<FriendRoomResult>(16045, {
    jushu: 0,
    rule: [],
    players: [{ user_id: 0, score: 0 }],
    exp: [{ account_exp: 0, final_account_exp: 0 }],
  }),
  friendRoomScoresChanged: push<RoomScores>(16094, SCORES),
  friendRoomChanged: push<Omit<FriendsRoom, 'ret' | 'err_id'>>(16004),
  /** The vote on closing the friend room has ended. `state` is 2 if the room is closed. */
  closingVoteEnded: push<{ state: number }>(16016),
  friendRoomChatReceived: push<ChatPush>(16056),
  itemThrownInFriendRoom: push<ThrownItem>(16057),
  /** Like `winValueChanged`, but in a friend room. */
  friendRoomWinValueChanged: push<WinValue>(16070),
});

export const GONE = 1;
export const READY = 1;
export const NOT_READY = 2;

/** The known states of a friend room. Any other value also means that the room is waiting for its players. */
export const RoomState = { WAITING: 0, PLAYING: 10, OVER: 90 } as const;

export interface Seat {
  site: number;
  /** The player on this seat; 0 if it is empty. */
  uid: number;
  /** Whether the player is ready for the first hand: `READY` or `NOT_READY`. */
  ready: number;
  score: number;
  ip: string;
  gps_x: number;
  gps_y: number;
  /** The state of the player's connection: `GONE` while it is down. */
  u_netstate: number;
}

export interface Seats {
  state: number;
  max_site: number;
  room_user: Seat[];
}

/** A friend room that has ended. Scores are in hundredths. */
export interface FriendsRecord {
  game_id: number;
  /** When the room ended, in seconds. */
  end_time: number;
  /** How the length of the game is counted: 1 in hands, 2 in rounds. */
  play_type: number;
  max_jushu: number;
  jushu: number;
  bf_pwd: number;
  owner_id: number;
  /** Id of the room's table, under which its hands are stored. */
  desk_id: number;
  user_list: { user_id: number; score: number }[];
  /** The players' scores by hand, in the order of the players. */
  score_list: { score: number[] }[];
}

interface ListedRoom {
  bf_id: number;
  bf_pwd: number;
  game_id: number;
  owner_id: number;
  ju_shu: number;
  user_max: number;
  user_id: number[];
}

/** A friend room, as the server sends it. */
export interface FriendsRoom {
  ret: number;
  err_id?: number;
  /** The id of the room, and also of its table. */
  bf_id: number;
  /** The number that players type to join. */
  bf_pwd: number;
  game_id: number;
  /** The option chosen for each rule of the game. */
  rule: number[];
  /** Number of seats at the table. */
  user_num: number;
  /** The state of the room, as a value of `RoomState`. */
  state: number;
  owner_id: number;
  ju_shu: number;
  curr_ju: number;
  /** How the length of the game is counted: 1 in hands, 2 in rounds. */
  play_type: number;
  /** Options that the creator of the room has switched on. */
  flg_ip: number;
  flg_gps: number;
  flg_ready: number;
  flg_emo: number;
}

/** The scores of each player in a friend room, by hand. */
export interface RoomScores {
  list: { user_id: number; score: number[] }[];
}

/** A vote on whether the friend room should be closed. */
export interface ClosingVote {
  /** Seconds until the vote ends. */
  time: number;
  apply_uid: number;
  /** The votes by seat: 0 hasn't voted, 1 agrees, 2 refuses. */
  room_user: { uid: number; state: number }[];
}

export interface FriendRoomResult {
  jushu: number;
  max_jushu: number;
  bf_pwd: number;
  /** When the room ended, as a timestamp in seconds. */
  end_time: number;
  rule: number[];
  game_id: number;
  owner_id: number;
  /** The players by seat. Scores are in hundredths of a point. */
  players: { user_id: number; score: number }[];
  exp: { account_exp: number; final_account_exp: number; account_exp_week_limit: boolean }[];
}
