import { ByteBuffer } from '../../core/wire/ByteBuffer.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import {
  type Body,
  type Draft,
  encodeBody,
  type Field,
  i8,
  i16,
  i32,
  i64,
  type Layout,
  list,
  readBody,
  str,
  u8,
} from '../protocol/layouts.ts';

const { OPT_PLAYERACTION } = Opt_Enum_MJ;
/** Code of a recorded event about changed scores, which replays skip. */
const CHANGED_SCORES = 152;

export interface ReplayPai {
  paiVal: number;
  paiflg: number;
  paiIndex: number;
  /** Seat of the player from whom the tile came. */
  paifrom: number;
}

/** A move in a recorded hand, or another event, such as changed scores. */
export interface ReplayOper {
  operCode: number;
  pSite: number;
  paiArr?: ReplayPai[];
  /** How much the event has changed each player's score, by seat. */
  scores?: number[];
  /**
   * For an offer, the codes of the offered moves. For the players' answers, the code of the move that each seat has
   * chosen, or 0 for none. The file stores these codes in pairs, so their number is always even.
   */
  operlist?: number[];
}

const readTimes = <T>(count: number, read: () => T): T[] => Array.from({ length: Math.max(0, count) }, read);

/** Reads and writes an event of a recorded hand. Its fields depend on `operCode`. */
const operationField: Field<ReplayOper> = {
  none: { operCode: 0, pSite: 0 },
  read: (from) => {
    const start = { operCode: from.readInt16(), pSite: from.readUInt8() };
    const count = from.readInt8();

    switch (start.operCode) {
      case common.OPT_RESULT:
        return { ...start, scores: readTimes(count, () => from.readInt32()) };
      case common.OPT_OPERLIST:
      case OPT_PLAYERACTION:
        return { ...start, operlist: readTimes(2 * count, () => from.readInt16()) };
      case CHANGED_SCORES:
        skipScores(from);
        return start;
      default:
        return { ...start, paiArr: readTimes(count, () => readTile(from)) };
    }
  },
  write: (to, { operCode, pSite, paiArr = [], scores, operlist = [] }) => {
    to.writeInt16(operCode);
    to.writeUInt8(pSite);

    // An event contains either scores, codes of moves, which are counted in pairs, or tiles.
    const codePairs = operlist.length / 2;
    to.writeInt8(scores?.length ?? (codePairs || paiArr.length));
    for (const score of scores ?? []) to.writeInt32(score);
    for (const code of operlist) to.writeInt16(code);

    for (const { paiVal, paiflg, paiIndex, paifrom } of paiArr) {
      to.writeInt8(paiVal);
      to.writeInt8(paiflg);
      to.writeUInt8(paiIndex);
      to.writeInt8(paifrom);
    }
  },
};

const readTile = (from: ByteBuffer): ReplayPai => ({
  paiVal: from.readInt8(),
  paiflg: from.readInt8(),
  paiIndex: from.readUInt8(),
  paifrom: from.readInt8(),
});

/** Reads the body of a `CHANGED_SCORES` record without keeping it, so that the next record can be read. */
function skipScores(from: ByteBuffer): void {
  from.readInt32();
  readTimes(from.readInt8(), () => [from.readInt32(), from.readInt64()]);
  readTimes(3, () => from.readInt8());
}

const RESULT_FIELDS = { pSite: i8, fen: i32, change: i32, first: i32, second: i32, third: i32 };

// biome-ignore format: a table
const HAND_LAYOUT = {
  gold_SiteId: i32, ruleNum: i8, ruleArr: list(i8),
  /** How the hand has ended: 2 if nobody has won. */
  overType: u8, playtype: u8, maxJu: u8, juNumPerpan: u8, curJu: u8, curQuan: u8,
  playerNum: u8, beginjifen: list(i64), endjifen: list(i64, 'playerNum'),
  users: list({ uid: i32, role: i32 }, 'playerNum'),
  operNum: i16, operList: list(operationField),
  zhuangSite: u8, touzNum: i8, touzArr: list(i8),
  huNum: i8, huTexts: list({ site: i8, text: str }),
};

// biome-ignore format: a table
const GIVEN_TILES = {
  playerSite: i8, chuPai1: i8, chuPai2: i8, chuPai3: i8, ruPai1: i8, ruPai2: i8, ruPai3: i8,
};

// biome-ignore format: a table
const SKIN_FIELDS = {
  /** Whether the wild tile is a wind. */
  IsFengLai: i8,
  leaveCount: i8, leaveNum: list({ site: i8, tmpPaiVal: i8, flag: i8 }),
  isQiangGanghu: i8,
  skinCount: i8, skins: list({ value: i8, count: i8 }),
  effectCount: i8, hutexiaotab: list(i64),
};

const COMMON_LAYOUT = {
  ...HAND_LAYOUT,
  piaoNum: i8,
  jiaPiaoArr: list(i8),
  resultfenArr: list(RESULT_FIELDS, 'piaoNum'),
};

/**
 * Layouts of recording files. All of them begin with the fields in `HAND_LAYOUT`. The fields after these differ by
 * game.
 */
const REPLAY_LAYOUTS = {
  common: COMMON_LAYOUT,
  /** Also contains the dice that determine which tile is turned up. */
  wild: { ...COMMON_LAYOUT, saiziNum: i8, other_saizi: list(i8) },
  /** Also contains the fields of games with skin tiles (皮子), which are laid aside for a bonus. */
  skins: { ...HAND_LAYOUT, ...SKIN_FIELDS },
  /** Also contains the tiles that each player gave away in the exchange, and the suits that the players gave up. */
  blood: { ...HAND_LAYOUT, huanszTouzi: i8, given: list(GIVEN_TILES, 'playerNum'), suits: list(i8, 'playerNum') },
};
export type ReplayKind = keyof typeof REPLAY_LAYOUTS;

type ExtraFields = (typeof REPLAY_LAYOUTS)['wild'] & (typeof REPLAY_LAYOUTS)['blood'] & typeof SKIN_FIELDS;

/** A recorded hand: the players, their moves and the result. */
export type ReplayData = Body<typeof HAND_LAYOUT> & Partial<Body<ExtraFields>>;
export type ReplayDraft = Draft<typeof HAND_LAYOUT> & Partial<Draft<ExtraFields>>;

export const readReplay = (bytes: Uint8Array, kind: ReplayKind = 'common'): ReplayData =>
  readBody(REPLAY_LAYOUTS[kind] as Layout, new ByteBuffer(bytes)) as ReplayData;

export const writeReplay = (draft: ReplayDraft, kind: ReplayKind = 'common'): Uint8Array =>
  encodeBody(REPLAY_LAYOUTS[kind] as Layout, draft as Draft<Layout>);
