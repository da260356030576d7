import { common } from '../../../table/protocol/common.ts';
import { i8, i16, i32, i64, list, str, u8 } from '../../../table/protocol/layouts.ts';
import { defineTableMessages } from '../../../table/protocol/TableMessages.ts';

/** A tile in its column and row; the supply tile is at 100, 100. */
const TILE_FIELDS = { pai_y: i8, pai_x: u8, paival: i8 };
/** `back` is 1 for a tile that is face up, `pere` is 1 for one that was looked at. A cell without a value is empty. */
const CELL_FIELDS = { ...TILE_FIELDS, back: i8, pere: i8 };
const TILE_LIST_FIELDS = { pSite: i8, operIndex: i16, paiNum: i8, pai_arr: list(TILE_FIELDS) };
const {
  OPT_ZHUANGCHU_PAI: begins,
  END_TYPE: over,
  HOLD: held,
  room_99: closed,
  OPT_READY: ready,
  OPT_REFLASH_SITE: seats,
  PLAYER_STATES: states,
} = common.layouts;

/** The server's messages of a make-ten game against others. */
// biome-ignore format: a table
export const messages = defineTableMessages({
  OPT_ZHUANGCHU_PAI: [30, begins], END_TYPE: [70, over], HOLD: [98, held], room_99: [99, closed],
  OPT_READY: [100, ready], OPT_REFLASH_SITE: [104, seats], PLAYER_STATES: [105, states],
  OPT_INIT: [101, {
    currJu: i8, maxJu: i8, playtype: u8, quan: u8, Room_id: i64, playerNum: u8,
    players: list({ uid: i32, jifen: i32 }),
  }],
  /**
   * The deal or, if `is_con` is 1, the current state of the player's own board. A `state` of 10 or more means that it
   * has ended.
   */
  OPT_FA_PAI: [110, {
    paiNum: u8, paiArr: list(CELL_FIELDS), leftnum_old: u8, leftpai_Arr_old: list(u8), state: u8, is_con: u8, mode: u8,
    paiNum_1: u8, boods: list({ pai_y: i8, pai_x: u8, bood: u8 }), b_Val: i8, turn_count: i32, leftnum: i16,
    leftpai_Arr: list(u8),
  }],
  /**
   * For each seat: the score, the position of the last pair in its chain of pairs (`hit`), the points for that pair
   * (`dan_score`) and the target score (`max_score`). `cSite` is the seat whose score or board state has changed, or
   * -1.
   */
  OPT_SCORE: [301, {
    player_num: i8, score_arr: list({ pSite: i8, score: i32, hit: i32, state: u8 }),
    player_num1: i8, dan_score_arr: list({ pSite: i8, dan_score: i32 }),
    player_num2: i8, max_score_arr: list({ pSite: i8, max_score: i32 }), cSite: i8,
  }],
  /** The supply tile (the extra tile next to the grid) of the player at a seat. */
  OPT_WATCH_BPAI: [302, { pSite: i8, satate: i8, b_paival: i8 }],
  /** An action of another player, such as an exchange of tiles. `type` is a value of `SKILL`. */
  OPT_WATCH_PROP: [303, { pSite: i8, type: i8, paiNum: i8, pai_arr: list(TILE_FIELDS) }],
  /** The rules of the game. The first value is 2 in a game for points. */
  OPT_WANFA: [305, { wanfa_num: i8, wanfa_arr: list(i8) }],
  /** The board of another player. */
  OPT_WATCH: [307, { pSite: i8, paiNum: u8, paiArr: list(CELL_FIELDS), b_paival: i8, state: u8, leftnum: u8 }],
  /** Seconds until the end of the game. */
  OPT_LEFTTIME: [308, { time: i32 }],
  /** Allows the player to give up. */
  OPT_BTNGIVEUP: [309, { type: i8 }],
  /** A player has given up. The game ends after `time` seconds. */
  OPT_GIVEUP: [310, { pSite: i8, time: i32 }],
  /** How many supply tiles the watched player has left. */
  OPT_LEFTNUM: [311, { pSite: i8, leftnum: i8 }],
  /** The supply tiles that the player has left. */
  OPT_LEFTPAI: [312, { pSite: i8, leftnum: i32, leftpai_Arr: list(u8) }],
  /**
   * For each seat, the effects of prop tiles (tiles with an effect) and the chain of pairs. Sent when a board is
   * restored.
   */
  OPT_DOU_DE_TIME: [313, {
    play_num: u8,
    player_Arr: list({ dou_time: i32, delay_time: i32, pai_Num: i8, boods: list({ id: i8, use_num: u8 }) }),
    play_num_1: u8, times: list({ time: i32, hit: i32, delay_num: i8, active_num: i32 }),
  }],
  /** Tells why the game ends. */
  OPT_GAMEOVER_TIPS: [316, { site: i8, over_state: i8, give_up_site: i8 }],
  /** Tiles have left their cells on another player's board. */
  OPT_WATCH_REMOVE: [330, TILE_LIST_FIELDS],
  /** Tiles were added to another player's board or turned up there. */
  OPT_WATCH_ADD: [331, TILE_LIST_FIELDS],
  /**
   * The result in a friend room: the points of each seat (`change`), who has won (`biger`) and the state of each board.
   */
  OPT_RESULT: [401, {
    playerNum: i8, scoreArr: list({ pSite: i8, fen: i32, change: i32, txt: str }), showtime: i8,
    playerNum1: i8, scoreArr1: list({ biger: i8, state: i8 }),
  }],
  UNUSED_500: [500, {}],
  Opt_END: [502, { overtype: i8, currJu: i8, maxJu: i8 }],
  OPT_RECONECT: [503, { paiNum: u8, paiArr: list(CELL_FIELDS), leftnum: u8, leftpai_Arr: list(u8), state: u8 }],
});

/** The messages that players send to the server. */
// biome-ignore format: a table
export const requests = defineTableMessages({
  OPT_READY: [100, { pSite: i8, ready: i8 }],
  /**
   * Reports a removed pair: the player's new score, the pair's position in its chain of pairs (`hit`) and the points
   * for it (`dan_score`).
   */
  SCORE: [300, { pSite: i8, score: i32, hit: i32, dan_score: i32 }],
  /**
   * If `satate` is 1, the player has drawn a supply tile (the extra tile next to the grid). If it is 10 or more, the
   * player's board has ended, as in `BOARD_STATE`.
   */
  SUPPLY_TILE: [302, { pSite: i8, satate: i8, paival: i8 }],
  SKILL: [303, { pSite: i8, type: i8, paiNum: i8, pai_arr: list(TILE_FIELDS) }],
  /** The seat whose board the player wants to watch. The player's own seat ends watching. */
  WATCHED_BOARD: [307, { pSite: i8, rSite: i8 }],
  GIVING_UP: [310, { pSite: i8 }],
  SUPPLY_TILES_LEFT: [312, { pSite: i8 }],
  /** Reports a column of the endless game that got new tiles. */
  NEW_TILES: [314, { pSite: i8, paiNum: i8, pai_arr: list({ ...TILE_FIELDS, pai_type: i8 }) }],
  /** Reports columns in which tiles have fallen. */
  FALLEN_TILES: [315, { pSite: i8, type: i8, paiNum: i8, pai_arr: list({ ...TILE_FIELDS, back: i8 }) }],
  /** Confirms that the player has seen the end of the game. */
  BOARD_END: [316, { site: i8 }],
  /** Reports all tiles after a shuffle. */
  SHUFFLED_TILES: [317, {
    pSite: i8, type: i8, paiNum: i8, pai_arr: list({ pai_y: i8, pai_x: i8, paival: i8, bood: i8, pre: i8 }),
    left_paiNum: i8, left_pai_arr: list(i8),
  }],
  /** Reports tiles that left their cells. */
  TILES_REMOVED: [330, TILE_LIST_FIELDS],
  /** Reports tiles that were added to the board or turned up. */
  TILES_PLACED: [331, TILE_LIST_FIELDS],
  OPT_RECONECT: [503, { uid: i8 }],
});

/** The row and column that messages give for the supply tile, which is outside the grid. */
export const SUPPLY_POSITION = 100;
/** Marks a face-down tile whose value hasn't been decided yet. */
export const UNKNOWN_VALUE = 100;

/** The state of a board, which is `satate` in `SUPPLY_TILE`. From `dead` on the board has ended. */
export const BOARD_STATE = { playing: 0, supply: 1, dead: 10, cleared: 11 } as const;
/** Values of `type` in `SKILL`. */
export const SKILL = { exchange: 1, look: 2, double: 3, delay: 4, shown: 6 } as const;
/** Values of `over_state` in `OPT_GAMEOVER_TIPS`. */
export const END_REASON = { done: 0, time: 12, givenUp: 14, target: 15 } as const;
/** The value of `ready` when a player is ready. */
export const READY = 20;
