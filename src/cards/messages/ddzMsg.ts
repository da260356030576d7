import type { Body } from '../../table/protocol/layouts.ts';
import { i8, i16, i32, i64, list, str, u8 } from '../../table/protocol/layouts.ts';
import { defineTableMessages, type MessageId } from '../../table/protocol/TableMessages.ts';
import { PLAY_CODES } from '../rules/patterns.ts';

const CARD = { paiVal: i8, paiflg: i8 };
const BOTTOM = { dipainum: i8, dipaiArr: list({ dipaival: i8, paiflg: i8 }) };
const COUNTS = list({ val: i8, num: i8 });

/**
 * A play or, without cards, a pass. `codeId` is the same code as the message's id. `paifrom` is above 0 if a wild card
 * stands for another card.
 */
export const PLAY = {
  pSite: i8,
  codeId: i16,
  paiNum: i8,
  paiArr: list({ ...CARD, paifrom: i8 }),
  ex: i8,
};

export type PlayMessage = Body<typeof PLAY>;

/** Fields of `OPT_INIT`, with which a hand starts. */
export const HAND_BEGINS = {
  currJu: i8,
  maxJu: i8,
  playtype: u8,
  quan: u8,
  Room_id: i64,
  playerNum: u8,
  players: list({ uid: i32, jifen: i32 }),
};

// biome-ignore format: a table
const messages = defineTableMessages({
  /** The player who leads first. */
  OPT_ZHUANGCHU_PAI: [30, { pSite: i8 }],
  END_TYPE: [70, { overtype: i8 }],
  room_99: [99, { desk: i64 }],
  OPT_READY: [100, { pSite: i8, ready: i8 }],
  OPT_INIT: [101, { ...HAND_BEGINS, ex: u8 }],
  OPT_REFLASH_SITE: [104, {
    gameid: i32,
    deskid: i64,
    playerNum: i8,
    playerArr: list({ uid: i32, site: i8 }),
    roleNum: i8,
    roleArr: list({ roleid: i32, site: i8 }),
  }],
  OPT_FA_PAI: [110, {
    zhuangSite: i8, paiNum: i8, paiArr: list({ paiVal: i8, paiIndex: u8, paiflg: i8, paiOwner: i8 }),
  }],
  SEAT_OPTION_111: [111, { pSite: i8, opt: i8 }],
  /** The landlord takes the bottom cards. */
  BOTTOM_CARDS_TAKEN: [112, {
    pSite: i8,
    beishu: i32,
    dizhu_type: i8,
    dipainum: i8,
    paiArr: list({ dipaival: i8 }),
    dipai_task: i8,
    dipai_task_beishu: i8,
  }],
  SEAT_OPTION_113: [113, { pSite: i8, opt: i8 }],
  /** The next turn: `opt` is 1 for a lead, 2 for following. */
  TURN: [114, { pSite: i8, opt: i8 }],
  /** The multiplier, and the operation that has changed it. */
  MULTIPLIER: [300, { beishu: i32, opt: i16, beishuChange: i8 }],
  /** A spring (a shut-out): 1 if the landlord has made it, 2 if the farmers have. */
  SPRING: [301, { ChunTian: i8 }],
  /** State of the calls for the landlord's role. */
  CALL_STATE: [302, {
    WantCode: i16,
    DiZhuSite: i8,
    curruser: i8,
    PlayerNum: i8,
    PlayerArr: list({ pSite: i8, JiaoFen: i8 }),
    dipai_task: i8,
    dipai_task_beishu: i8,
    leftwang: i8,
    isjingdianlai: i32,
    lzArr: list({ lzval: i8, laizirealval: i8, paiflg: i8 }),
  }],
  WILD_CARDS: [309, { LaiziNum: i8, laiziArr: list({ laizi: i8, laizival: i8, flag: i8 }) }],
  WILD_CARDS_310: [310, { LaiziNum: i8, laiziArr: list({ laizi: i8, laizival: i8, flag: i8 }) }],
  WILD_CARDS_329: [329, { LaiziNum: i8, laiziArr: list({ laizi: i8, laizival: i8, flag: i8 }) }],
  /** Asks a player whether they want to be the landlord, and reports the answer. */
  CALL_REQUEST: [311, { pSite: i8, isbijiao: i8 }],
  CALL: [312, { pSite: i8, IsJiaoDz: i8 }],
  /** Asks a player whether they want to take the role from the caller, and reports the answer. */
  GRAB_REQUEST: [313, { pSite: i8 }],
  GRAB: [314, { pSite: i8, IsQiangDz: i8 }],
  /** Open hands, by seat. */
  OPEN_HANDS: [318, { paiNum: i8, playerArr: list({ paiNum: i8, paiArr: list({ ...CARD, flag: i8 }) }) }],
  OPEN_HAND: [320, { site: i8, opt: u8 }],
  /** The factors that make up the multiplier of a hand (`sum`), such as `zha` for bombs. */
  MULTIPLIER_FACTORS: [323, {
    init: i32,
    jiao: i32,
    qiangjiao: i32,
    qiang: i32,
    zha: i32,
    paidui: i32,
    chuntian: i32,
    task: i32,
    mingpai: i32,
    sum: i32,
  }],
  /** The task for the last play. `sendtype` 2 shows it, 1 reports it as completed, 0 removes it. */
  LAST_PLAY_TASK: [325, { DeskTsk: i8, DeskTskBei: i8, sendtype: i8 }],
  BOTTOM_CARDS_SHOWN: [326, { dipainum: i8, dipaiArr: list({ dipaival: i8 }) }],
  LANDLORD: [328, { dizuSite: i8, beishu: i32, dizhu_type: i8 }],
  /** For each face, the number of cards that the player can't see, and the number of cards already played. */
  CARD_COUNTS: [330, { site: i8, shengYuNum: i8, shengYuArr: COUNTS, yiChuNum: i8, yiChuArr: COUNTS, iszhu: i8 }],
  OPT_RESULT: [401, {
    playerNum: i8,
    piaoArr: list({ pSite: i8, fen: i32, change: i32, txtlen: str }),
    stime: i8,
  }],
  /** The moves that the player can make. The answer repeats `operIndex`. */
  OPT_OPERLIST: [500, {
    pSite: i8,
    operIndex: i16,
    operNum: i8,
    optArr: list({ operCode: i16, flgAuto: i8, paiNum: i8, paiArr: list(CARD) }),
  }],
  OPT_DAOPAI: [501, { playerNum: i8, playerArr: list({ pSite: i8, handNum: i8, handArr: list(CARD) }) }],
  /** The whole table. From state 30 on the hand is being played, from state 60 on it has ended. */
  OPT_RECONECT: [503, {
    deskState: i8,
    mySite: i8,
    playtype: u8,
    quan: u8,
    currJu: i8,
    maxJu: i8,
    zhuangSite: i8,
    jiaofen: i8,
    beishu: i32,
    lzNum: i8,
    lzArr: list({ lzval: i8, laizirealval: i8, paiflg: i8 }),
    ...BOTTOM,
    playerNum: i8,
    playerArr: list({ pSite: i8, jifen: i32, state: i8, handNum: i8, showArr: list(CARD) }),
    operNum: i8,
    operArr: list({ operCode: i16, optsite: i8, paiNum: i8, paiArr: list({ ...CARD, hold: i8 }) }),
    curruser: i8,
    curropt: i8,
    deskchupai: i8,
    sumwait: i32,
    playerNum1: i8,
    currwate_begin: list(i32),
  }],
  /** Whether each seat is on auto-play. */
  OPT_TUOGUAN: [506, { playerNum: i8, tuoGuanArr: list({ status: i8, num: i8 }) }],
});

const plays = Object.fromEntries(PLAY_CODES.map((code) => [`PLAY_${code}`, [code, PLAY] as const]));

/** The id of the message that reports a play or a pass is the code of its pattern. */
export const playMessage = (code: number) => code as MessageId<typeof PLAY>;

/** The messages of a Dou-Di-Zhu table. */
// biome-ignore format: a table
export const ddzMsg = messages.with(plays as Record<never, never>);
