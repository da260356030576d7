import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';
import type { Prop } from '../Prop.ts';

const deskRequest = { room_id: 'int', is_new: 'int?', target_anchor: 'int?', use_item_id: 'int[]?' } as const;
const DOUBLINGS: DefaultsOf<{ free_jiabei_info: FreeDoublings }> = {
  free_jiabei_info: { ex_tm: 0, tm: 0, total_tm: 0 },
};
const GRADE: DefaultsOf<GradeChange> = { old_score: 0, cur_score: 0, old_rank: 0, cur_rank: 0 };

/**
 * Whether a player at a desk has run out of coins. While they are deciding, they may still buy some and play on. The
 * state of all other players is 0.
 */
export const CoinState = { DECIDING: 2, OUT: 3 } as const;
export const Connection = { ONLINE: 1, OFFLINE: 2 } as const;
/** Result of a hand for a player. */
export const HandOutcome = { WON: 1, LOST: 2, DRAWN: 3 } as const;
/** The kinds of chat messages at a table. Friend rooms have further ones (`OTHER`), which the client doesn't show. */
export const ChatType = { EMOTE: 1, PHRASE: 2, OTHER: 3 } as const;
/** The `type` of `playAgainAtDesk` that requests another hand with the same players. */
export const SAME_PLAYERS = 2;
/** The `type` of `deskBalancesChanged` after which the client updates the displayed balances at once. */
export const TOPPED_UP = 3;

export const coinRoomMessages = defineMessages({
  /** Requests a desk in a coin room. The desk arrives as `deskFound`. */
  requestDesk: request(113001, deskRequest),
  cancelDeskRequest: request(113002),
  /** Uses an item at a table in a coin room, for example to double the winnings of the next hand. */
  useDeskItem: request(113003, { room_id: 'int', item_type: 'int' }),
  /** Sends a chat message to the players at the desk. `msg_type` is a value of `ChatType`. */
  chatAtDesk: request(113004, { room_id: 'int', content: 'text', msg_type: 'int' }),
  throwItemAtDesk: request(113005, { room_id: 'int', goods_id: 'int', target_user_id: 'int' }),
  throwItemInTournament: request(127002, { desk_id: 'int', goods_id: 'int', target_user_id: 'int' }),
  /** Fetches the number of players in each of the requested rooms, in the same order. */
  getPlayerCounts: request(113007, { room_list: 'int[]' }).returns<{ player_count: number[] }>({ player_count: [] }),
  /**
   * Fetches the state of the desk. Players are listed by seat. `extradata` says what each payment was for, as in
   * `coinsPaid`. `show_room_id` is the room that the player has chosen, if the desk belongs to another one.
   */
  getDeskState: request(113008, {}).returns<{
    players: DeskPlayer[];
    extradata: string[];
    show_room_id?: number;
    /** The current score of each player in a game of several rounds. */
    cur_score_list?: number[];
  }>({
    players: [
      { is_double: 0, revive_coin_num: 0, state: 0, target: 0, is_anchor: 0, details: [{ score_type: 0, score: 0 }] },
    ],
    extradata: [],
  }),
  /** Gives up the current hand because the player has run out of coins. */
  admitDefeat: request(113009),
  /** Requests another hand. `type` is `SAME_PLAYERS`. */
  playAgainAtDesk: request(113010, { room_id: 'int', desk_id: 'int', type: 'int' }),
  /** Leaves the desk in a coin room between two hands. */
  leaveDesk: request(113011, { desk_id: 'int', room_id: 'int' }),
  /** Looks for another desk. The reply arrives as a push message. */
  changeDesk: request(113012, { desk_id: 'int', room_id: 'int' }),
  /** Leaves the desk before the hand has ended, because the player is out of the game. */
  leaveDeskDuringHand: request(113014, {}),
  /** Fetches a player's balance in the room's currency, including what the current hand has brought so far. */
  getDeskBalance: request(113017, { room_id: 'int', user_id: 'int', deskid: 'int?' }).returns<{ number: number }>({
    number: 0,
  }),
  /** Reports that a hand of a zodiac game starts. The client doesn't wait for a response. */
  reportTreasureHand: request(113018, { room_id: 'int' }),
  /** Reports that the player goes to the shop during a hand, so that the other players wait. */
  reportShopVisit: request(113022, { desk_id: 'int' }),
  /** Fetches the scores of each hand, by seat. */
  getDeskScores: request(113023, { desk_id: 'int' }).returns<{
    user_list: number[];
    score_list: { score: number }[][];
  }>({ user_list: [], score_list: [[{ score: 0 }]] }),
  /** Like `requestDesk`, for the make-ten game. */
  requestMakeTenDesk: request(113027, deskRequest),
  cancelMakeTenDeskRequest: request(113028),
  /** Fetches a player's latest hands in coin rooms. */
  getRecentHands: request(117050, { target_user_id: 'int' }).returns<{ game_record_list: GoldRecord[] }>({
    game_record_list: [{ result: 0, score: 0 }],
  }),
  unlockFreeDoublings: request(117082, { item_func: 'int' }),
  getFreeDoublings: request(117083, { item_func: 'int' }).returns<{ free_jiabei_info: FreeDoublings }>(DOUBLINGS),
  useFreeDoubling: request(117084, { item_func: 'int' }),
  /** Like `getFreeDoublings`, for an item that doubles the score any number of times. */
  getUnlimitedDoublings: request(117102, { room_lv: 'int' }).returns<{ free_jiabei_info: FreeDoublings }>(DOUBLINGS),
  /**
   * Tops up a low balance with one of the player's items for this purpose; if `type` is 1, no item is used. The reply
   * says when the item expires, and how many more times the balance can be topped up (`count`).
   */
  refillBalance: request(117103, { ruletype: 'int', type: 'int' }).returns<{
    type: number;
    end_time: number;
    count: number;
    reward?: Prop[];
  }>({ type: 0, end_time: 0, count: 0 }),

  deskFound: push<FoundDesk>(13007, { show_room_id: 0 }),
  /** The result of a hand, or of a make-ten game. */
  coinHandSettled: push<HandResult | MakeTenResult>(13008, {
    players: [{ user_id: 0, init_score: 0, real_score: 0, is_double: 0 }],
    is_last_ju: 0,
    new_grade_info: [GRADE],
  }),
  /** Players at a desk have won and lost coins. */
  coinsPaid: push<HandScores>(13009, {
    is_over: 0,
    extradata: '',
    players: [{ user_id: 0, real_score: 0, is_double: 0 }],
    players2: [[{ real_score: 0, name: '' }]],
  }),
  /** The new balances of players at the desk. `type` can be `TOPPED_UP`. */
  deskBalancesChanged: push<{ players: { user_id: number; gold: number }[]; type?: number }>(13050, {
    players: [{ gold: 0 }],
  }),
  /** The number of golden bells that each player has. A golden bell turns a loss into a gain. */
  goldenBellsChanged: push<{ players: { user_id: number; now_buff: number }[] }>(13098, { players: [{ now_buff: 0 }] }),
  /** The number of revive coins of each player, after one was used to stay in the game. */
  revivalsUsed: push<{ players: { user_id: number; num: number }[] }>(46086, { players: [{ num: 0 }] }),
  deskChatReceived: push<ChatPush>(13016),
  itemThrownAtDesk: push<ThrownItem>(13017),
  /** A player has run out of coins and is out of the current hand. */
  playerOutOfCoins: push<{ op_user_id: number }>(13054),
  deskPlayerDisconnected: push<{ op_user_id: number }>(13059),
  /** The connection of a player at the desk has changed. `flag` is 1 if the player is connected. */
  deskPlayerConnectionChanged: push<{ uid: number; flag: number }>(46104),
  /** The number of coins that the offered win would bring has changed. */
  winValueChanged: push<WinValue>(13065),
  /** A player has left after the hand, so the desk no longer exists. */
  deskClosed: push<{ desk_id: number }>(13096),
  /** An insurance has refunded a part of the last hand's loss. */
  lossRefunded: push<{ add_prop_num: number }>(13100),
  /** A player without coins has gone to the shop. The other players wait until `wait_to`, in seconds. */
  deskPlayerWentShopping: push<{ wait_to: number }>(46102),
});

/** State of a player at a coin desk. */
export interface DeskPlayer {
  user_id: number;
  is_double: number;
  /** A value of `Connection`. If it is 0 or missing, the player is connected. */
  is_online?: number;
  revive_coin_num: number;
  /** A value of `CoinState`, or 0. */
  state: number;
  /** The streamer whom the player wants to beat in this hand; 0 if there is none. */
  target: number;
  is_anchor: number;
  /** The amount of each payment in this hand. Payments with a type above 10000 don't belong to the game. */
  details: { score_type: number; score: number; grade_score: number }[];
}

/** A hand that a player has played in a coin room. */
export interface GoldRecord {
  /** A value of `HandOutcome`. */
  result: number;
  room_id: number;
  desk_id: number;
  /** When the hand ended, in seconds. */
  end_time: number;
  score: number;
  /** The currency that the hand was played for. */
  consume_type: number;
}

/** The player's chances to double the score of a hand for free. */
export interface FreeDoublings {
  /** When the free doublings expire, in seconds; 0 or less if they aren't unlocked yet. */
  ex_tm: number;
  /** How many free doublings the player has left, and the total number. */
  tm: number;
  total_tm: number;
}

/** An item that one player throws at another. */
export interface ThrownItem {
  sender_id: number;
  target_user_id: number;
  goods_id: number;
}

/** How much an offered win would pay. Most games send `real_score`, those with the zodiac `score`. */
export interface WinValue {
  real_score?: number;
  score?: number;
}

/** What a player says at a table. */
export interface ChatPush {
  /**
   * The player who has sent the message. Some servers leave it out in friend rooms, where `content` also names the
   * sender.
   */
  sender_id?: number;
  /** The message as JSON. Empty if it only refers to a ready-made phrase. */
  content: string;
  /** Row of `quickChattavo` with the phrase. */
  emo_id?: number;
  /** A value of `ChatType`. `emo_id` only counts if this is `PHRASE`. */
  is_emo_id?: number;
  /** A value of `ChatType`. Only present in friend rooms. */
  msg_type?: number;
}

/** A desk that the server has found for the player. */
export interface FoundDesk {
  desk_id: number;
  room_id: number;
  /** The room that the client shows instead of `room_id`, if above 0. */
  show_room_id: number;
  /** The players' ids, in the order of the seats. */
  players?: number[];
  /** 1: the players come from several rooms and see each other under other ids. */
  is_mix?: number;
  shadow_players?: number[];
}

/** Coins won and lost in a hand. */
export interface HandScores {
  desk_id: number;
  /** 1 if this is the last payment of the hand. */
  is_over: number;
  /**
   * The reason for the payment by seat, separated by commas: usually the names of the winners' patterns of tiles. In
   * blood battles, each reason is followed by the multiple, the type and the winning tile, as in "接炮 清一色;4;1;12".
   */
  extradata: string;
  /**
   * Additional data about the win, sent only at some tables. It begins with a factor for the stake and the number of
   * doublings, as in "1,6".
   */
  operateinfo?: string;
  /** The move that is paid for, if the table sends it. */
  score_type?: number;
  /** The stake of the hand, at tables that show it after a big win. Most of them send it multiplied by 10,000. */
  base?: number;
  players: {
    user_id: number;
    real_score: number;
    cur_score?: number;
    /** If above 0, the player has doubled the hand, and half of their winnings come from this doubling. */
    is_double?: number;
    is_over?: number;
    is_kick?: number;
    /** The player's place by the value of their hand, in games that are played over several rounds. */
    rank?: number;
    /** The element card with which the player has changed the payment: 102 for fire, 103 for mountain. */
    is_pofeng?: number;
  }[];
  /** The separate payments, if several wins are paid at once. Each list has its own texts. */
  players2?: { user_id: number; real_score: number; name: string; is_double?: number; is_kick?: number }[][];
}

/** How a hand in a coin room ended. */
export interface HandResult {
  players: {
    user_id: number;
    init_score: number;
    real_score: number;
    is_double: number;
    multiple?: number;
    /** The place in which the player finished the hand, if the table sends it. */
    rank?: number;
    /** The streamer whom this player wanted to beat in the hand; 0 if there was none. */
    target?: number;
    is_anchor?: number;
    /** Account experience gained in this hand, and the new total. */
    account_exp?: number;
    final_account_exp?: number;
    final_account_level?: number;
  }[];
  is_last_ju: number;
  /** 1 if the player has won the hand. */
  is_win?: number;
  /** When the hand ended, in seconds. */
  end_time?: number;
  /** How the hand has changed the players' dan tiers, by user id. */
  new_grade_info?: Record<number, GradeChange>;
}

/** How a hand has changed a player's dan (rank), their points in it, and their position in the ranking, from 0. */
export interface GradeChange {
  old_dan_id: number;
  old_score: number;
  old_rank: number;
  cur_dan_id: number;
  cur_score: number;
  cur_rank: number;
  change_exp: number;
}

export interface MakeTenResult {
  players: MakeTenPlayer[];
  is_last_ju: number;
  is_win: number;
}

export interface MakeTenPlayer {
  user_id: number;
  /** Above 0 if the player has won the make-ten game. */
  dianpao_num: number;
  /**
   * The state of the player's board at the end, as a value of `BOARD_STATE`: for example 11 if the board was cleared.
   */
  zimo_num: number;
  real_score: number;
}
