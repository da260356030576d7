import { i8, i16, i32, i64, list, str, u8 } from '../../table/protocol/layouts.ts';
import { type Layouts, TableMessages } from '../../table/protocol/TableMessages.ts';
import { PLAY_CODES } from '../rules/patterns.ts';

const CARD = { paiVal: i8, paiflg: i8 };
const BOTTOM = { dipainum: i8, dipaiArr: list({ dipaival: i8, paiflg: i8 }) };
const COUNTS = list({ val: i8, num: i8 });

/** A play or, without cards, a pass. `paifrom` is above 0 if a wild card stands for another card. */
export const PLAY = {
  pSite: i8,
  codeId: i16,
  paiNum: i8,
  paiArr: list({ ...CARD, paifrom: i8 }),
  ex: i8,
};

/** 101. */
export const HAND_BEGINS = {
  currJu: i8,
  maxJu: i8,
  playtype: u8,
  quan: u8,
  Room_id: i64,
  playerNum: u8,
  players: list({ uid: i32, jifen: i32 }),
};

const layouts = {
  /** The player who leads first. */
  30: { pSite: i8 },
  70: { overtype: i8 },
  99: { desk: i64 },
  100: { pSite: i8, ready: i8 },
  101: { ...HAND_BEGINS, ex: u8 },
  104: {
    gameid: i32,
    deskid: i64,
    playerNum: i8,
    playerArr: list({ uid: i32, site: i8 }),
    roleNum: i8,
    roleArr: list({ roleid: i32, site: i8 }),
  },
  110: { zhuangSite: i8, paiNum: i8, paiArr: list({ paiVal: i8, paiIndex: u8, paiflg: i8, paiOwner: i8 }) },
  111: { pSite: i8, opt: i8 },
  /** The landlord takes the bottom cards. */
  112: {
    pSite: i8,
    beishu: i32,
    dizhu_type: i8,
    dipainum: i8,
    paiArr: list({ dipaival: i8 }),
    dipai_task: i8,
    dipai_task_beishu: i8,
  },
  113: { pSite: i8, opt: i8 },
  /** The next turn: `opt` is 1 for a lead, 2 for following. */
  114: { pSite: i8, opt: i8 },
  /** The multiplier, and the operation that has changed it. */
  300: { beishu: i32, opt: i16, beishuChange: i8 },
  /** A spring (a shut-out): 1 if the landlord has made it, 2 if the farmers have. */
  301: { ChunTian: i8 },
  /** State of the calls for the landlord's role. */
  302: {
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
  },
  309: { LaiziNum: i8, laiziArr: list({ laizi: i8, laizival: i8, flag: i8 }) },
  310: { LaiziNum: i8, laiziArr: list({ laizi: i8, laizival: i8, flag: i8 }) },
  329: { LaiziNum: i8, laiziArr: list({ laizi: i8, laizival: i8, flag: i8 }) },
  /** 311 asks for a call, 312 reports the answer. 313 and 314 do the same for grabbing. */
  311: { pSite: i8, isbijiao: i8 },
  312: { pSite: i8, IsJiaoDz: i8 },
  313: { pSite: i8 },
  314: { pSite: i8, IsQiangDz: i8 },
  /** Open hands, by seat. */
  318: { paiNum: i8, playerArr: list({ paiNum: i8, paiArr: list({ ...CARD, flag: i8 }) }) },
  320: { site: i8, opt: u8 },
  /** The factors of the multiplier. */
  323: {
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
  },
  /** The task for the last play. `sendtype` 2 shows it, 1 reports it as completed, 0 removes it. */
  325: { DeskTsk: i8, DeskTskBei: i8, sendtype: i8 },
  326: { dipainum: i8, dipaiArr: list({ dipaival: i8 }) },
  328: { dizuSite: i8, beishu: i32, dizhu_type: i8 },
  /** Number of cards that are still out, and of cards played, by face. */
  330: { site: i8, shengYuNum: i8, shengYuArr: COUNTS, yiChuNum: i8, yiChuArr: COUNTS, iszhu: i8 },
  401: {
    playerNum: i8,
    piaoArr: list({ pSite: i8, fen: i32, change: i32, txtlen: str }),
    stime: i8,
  },
  /** The moves that the player can make. The answer repeats `operIndex`. */
  500: {
    pSite: i8,
    operIndex: i16,
    operNum: i8,
    optArr: list({ operCode: i16, flgAuto: i8, paiNum: i8, paiArr: list(CARD) }),
  },
  501: { playerNum: i8, playerArr: list({ pSite: i8, handNum: i8, handArr: list(CARD) }) },
  /** The whole table. From state 30 on the hand is being played, from state 60 on it has ended. */
  503: {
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
  },
  /** Whether each seat is on auto-play. */
  506: { playerNum: i8, tuoGuanArr: list({ status: i8, num: i8 }) },
} satisfies Layouts;

const plays = Object.fromEntries(PLAY_CODES.map((code) => [code, PLAY])) as Record<211, typeof PLAY>;

/** The messages of a Dou-Di-Zhu table. */
export const ddzMsg = new TableMessages({ ...layouts, ...plays });
