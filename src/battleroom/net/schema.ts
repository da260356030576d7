import { bool, type Content, complete, type Draft, type Fields, int, list, text } from './records.ts';

// Records in messages. The server's protobuf schema numbers their fields.
/** An item, by its id in `itemConfig.ts`. `endtime` is when it expires, in seconds; 0 if it doesn't. */
const GOODS = { id: int, num: int, endtime: int };
/** A player. `id` is their id in the battle rooms, and `openid` their user id in the hall. */
const PERSON = { id: int, openid: text, nickname: text, headimgurl: text, sex: int, gold: int, backpack: list(GOODS) };
/** `chair` counts from 1. */
const SEAT = { dbinfo: PERSON, chair: int };
/** The last two digits of `gameType` are the room's id. */
const ROOM = { gameType: int };
/** `type` is one of `KONG` in `moves.ts`. */
const KONG = { card: int, cards: list(int), type: int, provider: int };
const PUNG = { card1: int, card2: int, cards: list(int), provider: int };
/** The cards of a move: `card` or `cards` for a discard, `peng` for a pung, `gang` for a kong. */
const MOVED_CARDS = { card: int, cards: list(int), peng: PUNG, gang: KONG };
/** A move that the player can make. `op` is one of `MOVE` in `moves.ts`. */
const TIP = { op: int, args: { peng: PUNG, gangs: list(KONG) } };
const WIN = { pid: int, huCard: int, iscopy: bool, cTypes: list(int), provider: int };
/**
 * Why a player is paid. `ioType` is the position of the reason in `PAYMENT_REASONS`. `cTypes` are the fans (winning
 * patterns) if it is for a win.
 */
const REASON = { p_id: int, ioType: int, multiple: int, cTypes: list(int) };
/**
 * What a player wins or pays in one settlement. `gold_num` is the sum; the other amounts are the parts that the
 * player's items have added or saved, such as `playouts_gold` for a loss covered by insurance.
 */
const PAYMENT = {
  p_id: int,
  gold_num: int,
  ioType: int,
  extra_gold_double: int,
  blessing_hit_gold: int,
  criticalhit_gold: int,
  criticalhit_value: int,
  criticalhit_goodsid: int,
  playouts_gold: int,
  playouts_count: int,
  playouts_goodsid: int,
};
const BALANCE = { id: int, gold: int };
const PAST_PAYMENT = { p_id: int, gold: int, multiple: int, ioType: int, cTypes: list(int), providers: list(BALANCE) };
const TILES = {
  lack: int,
  hand: list(int),
  pong: list(PUNG),
  gang: list(KONG),
  play_out: list(int),
  hu: list(WIN),
  lastAddCard: int,
};
const RESTORED_SEAT = {
  dbinfo: PERSON,
  chair: int,
  giveup: bool,
  entrust: int,
  leave: bool,
  redouble: int,
  upperlimit: int,
  IOChange: list(REASON),
  pay_info: list(int),
  player_card_info: TILES,
};
const DRAW = {
  accepter: int,
  surplus_card: int,
  time: int,
  deal_count: int,
  cards: list(int),
  card: int,
  tip: list(TIP),
};
const WINS = { provider: int, huData: list(WIN) };
const PAYMENTS = { currencys: list(PAYMENT) };

/** Describes the head of every message. */
export const HEAD = { type: int, session: int, req: bool };

const definitions = {
  /** The player discards, claims a tile, declares a kong or wins, or passes. */
  C2s_Action: [162, { op: int, show_hand: bool, actioncard: MOVED_CARDS }],
  /** Turns auto-play on (2) or off (0). */
  C2s_Trusteeship_msg: [166, { isentrust: int }],
  /** The player gives up a suit. They can't win while they hold tiles of it. */
  C2s_Select_lack: [167, { lack: int }],
  /** The three cards that the player gives away in the exchange before the first discard. */
  C2s_Exchange_card: [168, { cards: list(int) }],
  /** A player without coins gives up the hand. */
  C2s_Game_end: [170, {}],
  /**
   * Sent twice: first with the dice, then with the dealt cards. `buffs` starts with 1 or 2 if the player's hand starts
   * with three red dragons, thanks to an item or an advertisement.
   */
  S2c_Game_start: [172, { isBegin: int, buffs: list(int), hand: list(int), dice_1: int, dice_2: int, banker: int }],
  /** A player has drawn a tile. */
  S2c_Deal_hzmj: [173, DRAW],
  /** The moves with which the player can claim another player's tile. */
  S2c_Tip: [174, { tip: list(TIP) }],
  /** All wins on one tile. */
  S2c_Gamer_win: [175, WINS],
  /** The result of the hand. */
  S2c_Litter_play_result: [176, { bills: list({ pid: int, win_gold: int }) }],
  /**
   * The whole table, for a player who reconnects. `room_state` is the `stype` of the open choice, "DealAction" if
   * `currentplayer` has to discard, or "OtherAction" if others can claim their last tile. `lastOp` is 2 if this tile was
   * discarded, and 6 if it was added to a pung.
   */
  S2c_Skill_release: [
    178,
    {
      room_info: ROOM,
      room_state: text,
      time: int,
      isCrazyTime: bool,
      banker: int,
      currentplayer: int,
      dice_1: int,
      dice_2: int,
      wallLen: int,
      lastOp: int,
      player_info: list(RESTORED_SEAT),
      IOChange: list(PAST_PAYMENT),
      deal_hzmjs: list(DRAW),
      tip: list(TIP),
    },
  ],
  /** The current coins of all players. */
  S2c_Game_coin: [181, { all_player_gold: list(BALANCE) }],
  /** A player's discard, pung or kong. `isErr` means that the server has rejected the player's move. */
  S2c_Gamer_releaseCard: [
    184,
    { isErr: bool, pid: int, op: int, provider: int, lastcard: int, actioncard: MOVED_CARDS },
  ],
  /** A player has auto-play on (2) or off (0). */
  S2c_Entrust: [185, { pid: int, isentrust: int }],
  /**
   * The cards that the player receives in the exchange before the first discard, and the direction in which the cards
   * were passed: across (0 or 3), counterclockwise (1) or clockwise (2).
   */
  S2c_ShiftCard_complete: [188, { change_card: list(int), exchange_type: int }],
  /** The cards that a player has given away in the exchange before the first discard. */
  S2c_Shift_card_three: [189, { pid: int, cards: list(int) }],
  /** The banker makes the first discard. */
  S2c_Begin_releaseCard: [190, { play_p: int, surplus_card: int, tip: list(TIP) }],
  /** The banker's additional tile. */
  S2c_Release_first: [191, { accepter: int, card: int, surplus_card: int }],
  /**
   * How much each player wins or pays. The reasons for these payments arrive earlier, in `S2c_PIOShift`. Clients ignore
   * the message if the first `ioType` isn't 0.
   */
  S2c_WlResult: [193, PAYMENTS],
  /** A player without coins has given up the hand. */
  S2c_Gamer_end_game: [194, { p_id: int }],
  /** A player without coins has bought some and plays on. */
  S2c_Gamer_charge_complete: [195, { p_id: int }],
  /**
   * Players can now make a choice before the first discard. `stype` names the choice: "ExchangeCards", "DiscardType"
   * (the suit to give up), "Redouble" or "UpperLimit". `time` is its deadline.
   */
  S2c_Notice_newRound: [197, { stype: text, time: int }],
  /** A player has chosen the suit to give up. */
  S2c_Gamer_abandonCard: [198, { pid: int }],
  /** Players have run out of coins and can buy some until `time`. */
  S2c_Need_recharge: [199, { pids: list(int), time: int }],
  /** The suits that the players have given up. */
  S2c_Abandon_typeCard: [200, { dTypes: list({ pid: int, dType: int }) }],
  /** The reasons for the payments in the next `S2c_WlResult` or `S2c_crazy_wlResult`. */
  S2c_PIOShift: [202, { IOChange: list(REASON) }],
  /** A player can discard, and make no other move. */
  S2c_ReleaseCard_complete: [203, { pid: int }],
  /**
   * Players who have to pay when the wall is empty, for example because their hands weren't ready. `eff_type` is the
   * number of the reason.
   */
  S2c_Effect_appear: [204, { pids: list(int), eff_type: int }],
  /** The hands of all players, at the end. */
  S2c_Push_cards: [205, { hands: list({ id: int, hand: list(int) }) }],
  /** A player has to pass the coins received for a kong on to the winner. */
  S2c_Call_other: [206, { provider: int }],
  /** Heartbeat. The reply contains the server's time. */
  C2s_Xintiao: [215, {}],
  C2s_Rsp_Xintiao: [216, { time: int }],
  /** Requests the player's profile and items. */
  C2s_Obtain_my_msg: [217, {}],
  C2s_Rsp_Obtain_my_msg: [218, { db_info: PERSON }],
  /** Starts a search for opponents. `game_id` is always 13, and `place_id` is the room's id. */
  C2s_OneClick_team: [227, { address: text, game_id: int, place_id: int, is_goodcard: bool, gold: int }],
  /** Stops the search for opponents. */
  C2s_Delete_team: [228, { game_id: int, place_id: int }],
  C2s_Rsp_Delete_team: [229, { result: bool }],
  /** Asks whether the player is in a hand. If so, `S2c_Skill_release` follows. */
  C2s_Going_play_game: [282, {}],
  C2s_Rsp_Going_play_game: [283, { result: bool }],
  /**
   * Requests an offer, such as a coin pack, by its name. `result` in the reply is JSON with this `name` and the offer as
   * `status`, which is JSON in a text.
   */
  C2s_Event_condition: [345, { name: text, req: text }],
  C2s_Rsp_Event_condition: [346, { result: text }],
  /** Reports that the player has earned something, such as the reward for an advertisement. */
  C2s_Event_bonus: [347, { name: text, req: text }],
  C2s_Rsp_Event_bonus: [348, { result: text }],
  /**
   * The search for opponents has been refused, because the player has too few coins (2), too few diamonds (8), too many
   * coins (16) or no ticket (18), or because there is no seat (13), the room is closed (20) or they may not enter (21).
   */
  S2c_OneClick_team_err: [361, { e_info: int }],
  /** The player leaves the table. */
  C2s_Leave: [465, {}],
  S2c_Player_leave: [475, { id: int }],
  /** A hand begins with these players. */
  S2c_All_join: [485, { pinfos: list(SEAT), room_info: ROOM }],
  /** The player has received goods. */
  S2c_Buy_suc: [519, { goods_list: list(GOODS) }],
  /** Items whose number has changed. */
  S2c_Sync_goods: [520, { goods_list: list(GOODS) }],
  /** The card that the player uses to multiply their wins in this hand, or 1 for none. */
  C2s_Redouble: [566, { rType: int }],
  /**
   * The card that the player uses to raise the highest multiplier that their wins can reach in this hand, or 1 for
   * none.
   */
  C2s_UpperLimit: [567, { uType: int }],
  S2c_p_redouble: [568, { result: bool, pid: int, rType: int }],
  S2c_p_max: [569, { result: bool, pid: int, uType: int }],
  /** The wins of one round of the crazy hours (when several players draw at once). */
  S2c_Crazy_players_hu: [650, { players_hu: list(WINS) }],
  /** The payments for the wins of one round of the crazy hours (when several players draw at once). */
  S2c_crazy_wlResult: [651, { currencys_list: list(PAYMENTS) }],
  /** The crazy hours begin: from now on, several players draw and discard at once. */
  S2c_Start_crazy_hours: [652, {}],
  /** The draws of one round of the crazy hours (when several players draw at once). */
  S2c_Crazy_Deal_hzmj: [653, { deal_hzmjs: list(DRAW) }],
} as const satisfies Record<string, readonly [id: number, fields: Fields]>;

type Definitions = typeof definitions;
export type BattleMessageName = keyof Definitions;

/** A message as it is received. Example: `BattleContent<'S2c_Tip'>`. */
export type BattleContent<Name extends BattleMessageName> = Content<Definitions[Name][1]>;
/** A message as it is sent. Fields that are left out arrive empty. */
export type BattleDraft<Name extends BattleMessageName> = Draft<Definitions[Name][1]>;

/** A message that can be passed on: its name, followed by its content. */
export type BattleMessage = { [Name in BattleMessageName]: [name: Name, body: BattleDraft<Name>] }[BattleMessageName];

/** Functions that handle messages, by message name. */
export type BattleHandlers<Before extends readonly unknown[], After extends readonly unknown[], Result> = {
  readonly [Name in BattleMessageName]?: (...args: [...Before, message: BattleContent<Name>, ...After]) => Result;
};

/** Returns the function that handles a message, if there is one. */
export const handlerOf = <
  Name extends BattleMessageName,
  Before extends readonly unknown[],
  After extends readonly unknown[],
  Result,
>(
  handlers: BattleHandlers<Before, After, Result>,
  name: Name,
): ((...args: [...Before, message: BattleContent<Name>, ...After]) => Result) | undefined => handlers[name];

const names = Object.keys(definitions) as BattleMessageName[];
const nameById = new Map<number, BattleMessageName>(names.map((name) => [definitions[name][0], name]));

/**
 * The messages that the battle rooms' server and its clients exchange. `C2s_` marks requests, `C2s_Rsp_` the replies to
 * them, and `S2c_` everything else that the server sends.
 */
export const battleServer = Object.fromEntries(names.map((name) => [name, name])) as {
  readonly [Name in keyof Definitions]: Name;
};

export const idOf = (name: BattleMessageName): number => definitions[name][0];
export const fieldsOf = (name: BattleMessageName): Fields => definitions[name][1];
export const nameOf = (id: number): BattleMessageName | undefined => nameById.get(id);

/** Returns the content of a message as it is received. Fields that `draft` leaves out are empty. */
export const contentOf = <Name extends BattleMessageName>(name: Name, draft: BattleDraft<Name>) =>
  complete(fieldsOf(name), draft) as BattleContent<Name>;
