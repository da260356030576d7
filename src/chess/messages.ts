import { common } from '../table/protocol/common.ts';
import { i8, i16, i32, i64, list, u8 } from '../table/protocol/layouts.ts';
import { defineTableMessages } from '../table/protocol/TableMessages.ts';

const PIECE = { X_AXIS: i8, Y_AXIS: i8, Val: i8, Color: i8 };
const HAND_PIECE = { paiVal: i8, paiflg: i8 };
const {
  OPT_ZHUANGCHU_PAI: begins,
  END_TYPE: over,
  room_77: loginRequested,
  room_99: closed,
  OPT_READY: ready,
  SEATS_BY_DICE: seats,
  OPT_REFLASH_SITE: players,
} = common.layouts;

/** Requests that a player can make during a game: to take back a move, to end in a draw, or to resign. */
export const LAUNCH = { regret: 1, draw: 2, resign: 3 } as const;
/**
 * Values of `LaunchOwn`: REQUESTER for the player who has made a request, RESPONDER for the one who has to answer. The
 * answer itself, `choessVal`, is REFUSED or AGREED.
 */
export const REQUESTER = 1;
export const RESPONDER = 2;
export const REFUSED = 1;
export const AGREED = 2;

/** How a game has ended, in `Opt_END`. */
export const END_CODES = {
  repeated: 1,
  resigned: 2,
  timeOut: 3,
  mate: 4,
  noMove: 5,
  noCapture: 6,
  noAttackers: 7,
  tooLong: 8,
} as const;

/** The server's messages for the chess table. */
// biome-ignore format: a table
export const messages = defineTableMessages({
  OPT_ZHUANGCHU_PAI: [30, begins], END_TYPE: [70, over], room_77: [77, loginRequested], room_99: [99, closed],
  OPT_READY: [100, ready], SEATS_BY_DICE: [103, seats], OPT_REFLASH_SITE: [104, players],
  OPT_INIT: [101, { currJu: i8, maxJu: i8, playtype: u8, quan: u8, Room_id: i64 }],
  STARTING_PIECES: [110, { qiziinum: i8, chessArr: list(PIECE) }],
  /** A player makes one of the requests in `LAUNCH`. `nSecTime` is how long the opponent has to answer, in seconds. */
  REQUEST: [132, { launchType: i8, playerNum: i8, playerArr: list({ pSite: i8, LaunchOwn: i8, nSecTime: i32 }) }],
  /**
   * The outcome of a request. If moves are taken back, `chessArr` describes each of them by the same numbers as `MOVE`.
   */
  REQUEST_RESULT: [133, {
    playerNum: i8, playerArr: list({ pSite: i8, LaunchOwn: i8 }), launchType: i8, choessVal: i8, qiziinum: i8,
    chessArr: list({ chessNum: i8, chessDateArr: list({ chessData: i8 }) }),
  }],
  /** The move is refused, because the player's own king would be in check. */
  REFUSED_IN_CHECK: [135, { pSite: i8 }],
  /**
   * The clocks, in seconds. If `chessType` is 0, each move has its own time limit; otherwise each player has one for
   * the whole game.
   */
  CLOCKS: [136, {
    chessType: i8, pSite: i8, playerNum: i8, timeArr: list({ countdown: i32 }), countdown: i32, timeStamp: i32,
  }],
  /** A king is in check. */
  CHECK: [137, { pSite: i8 }],
  /** The move is refused, because it would repeat a forbidden sequence, such as perpetual check. */
  REFUSED_REPETITION: [138, { pSite: i8 }],
  TIME_LEFT: [139, { pSite: i8, leftTime: i32, timeStamp: i32 }],
  /**
   * Warnings that the game may end in a draw: by repetition, by the number of moves, or because there were no captures.
   */
  REPETITION_WARNING: [140, { pSite: i8 }],
  MOVE_LIMIT_WARNING: [141, { stepNum: i8 }],
  NO_CAPTURE_WARNING: [142, { MildType: i8 }],
  /**
   * A move as a list of numbers: column and row of its start, column and row of its target, kind and color of the
   * piece. A capture has four more: column, row, kind and color of the captured piece.
   */
  MOVE: [230, { pSite: i8, chessNum: i8, chessArr: list({ ...HAND_PIECE, paifrom: i8 }) }],
  TURN: [500, { pSite: i8, operIndex: i16 }],
  OPT_DAOPAI: [501, { playerNum: i8, playerArr: list({ pSite: i8, handNum: i8, handArr: list(HAND_PIECE) }) }],
  Opt_END: [502, {
    overtype: i8, GameOverType: i8, winSite: i8, currJu: i8, maxJu: i8, playerNum: i8,
    playerArr: list({ siteId: i8, changeFen: i64, fen: i64 }),
  }],
  /** The whole table. Players are listed in the order of their seats. */
  OPT_RECONECT: [503, {
    deskState: i8, mySite: i8, playtype: i8, quan: i8, currJu: i8, maxJu: i8, zhuangSite: i8, curruser: i8,
    chessType: i8, chessNum: i8, chessArr: list(PIECE), launchType: i8, playerNum: i8,
    playerArr: list({ LaunchOwn: i8, time: i32, nSecTime: i32, nOptCount: i32 }), timeStamp: i32,
  }],
  FRIEND_ROOM_RESULT: [504, {
    BF_id: i64, BF_dijin: i32, BF_pwd: i32, BF_btime: i32, BF_etime: i32, hostid: i32, playerNum: i8,
    playerArr: list({ uid: i32, jifen: i32, flg: i8, havemax: i8, handsPaiNum: i8, handsPaiArr: list(HAND_PIECE) }),
    curr_ju: i8, overtype: i8, GameOverType: i8, winsite: i8,
  }],
  FRIEND_ROOM_SCORES: [507, {
    BF_id: i64, BF_dijin: i32, BF_pwd: i32, hostid: i32, playerNum: i8,
    playerArr: list({ uid: i32, jifen: i64, flg: i8 }), curr_pan: i8, perpan_ju: i8,
    jifen_minju: list({ endTime: i32, uScore: list(i64) }),
  }],
});

const ACKNOWLEDGEMENT = { over: i8 };

/** Messages that players send to the chess table, in addition to those of all tables. */
// biome-ignore format: a table
export const requests = defineTableMessages({
  SEATS_BY_DICE: [103, ACKNOWLEDGEMENT],
  STARTING_PIECES: [110, ACKNOWLEDGEMENT],
  REQUEST: [131, { site: i8, launchType: i8 }],
  ANSWER: [132, { site: i8, launchType: i8, choessVal: i8 }],
  /** A move. `chessArr` contains the numbers that are described at the server's `MOVE` message. */
  MOVE: [230, { site: i8, operIndex: i16, chessArrLen: i8, chessArr: list(i8), paiVal: i8 }],
  Opt_END: [502, ACKNOWLEDGEMENT],
});
