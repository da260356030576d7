import { PLAY } from '../../cards/messages/ddzMsg.ts';
import { guandanMsg } from '../../cards/messages/guandanMsg.ts';
import { i8, i16, i32, i64, list, u8 } from '../../table/protocol/layouts.ts';

const CARD = { paiVal: i8, paiflg: i8 };

/** Messages of Dou-Di-Zhu with tiles: those of the card tables, except for what only a table of tiles has. */
export const messages = guandanMsg.with({
  100: { pSite: i8, ready: i8, juShu: i8 },
  110: {
    zhuangSite: i8,
    touzCount: i8,
    touzArr: list(i8),
    paiNum: u8,
    paiArr: list({ paiVal: i8, paiIndex: u8, paiflg: i8, paiOwner: i8 }),
  },
  /** `opt` is 1 to lead and 2 to follow. A player who leads may be offered to reveal their hand. */
  114: { pSite: i8, opt: i8, isMing: i8 },
  258: PLAY,
  300: { intbeishu: i32, fengding: i32 },
  302: {
    curr_opercode: i16,
    playerNum: i8,
    playerData: list({ rank: i8, HuanSate: i8, HuanSate2: i8, isMingPai: i8, Hou: i8 }),
    site: i8,
  },
  /** Playing alone against the three others: the question, a player accepts, a player refuses. */
  303: { site: i8 },
  304: { site: i8, con: i8 },
  323: { site: i8 },
  /** Three tiles go to the partner: the question, a player has chosen, the exchange. */
  305: { site: i8 },
  310: { pSite: i8, isHuan: i8 },
  306: { paiNum: i8, hpaidata: list({ chuPai1: i8, chuPai1Flg: i8, ruPai1: i8, ruPai1Flg: i8 }) },
  313: { one_jipai: i8, two_jipao: i8, curr_jipai: i8, lastWin: i8, isRec: i8 },
  318: { pSite: i8, paiNum: i8, paiArr: list(CARD) },
  319: { type: i8, pSite: i8 },
  320: {
    player_num: i8,
    state_arr: list(i8),
    time_num: i8,
    time_arr: list(i32),
    one_time: i32,
    two_time: i32,
    player_num_1: i8,
    real_time: list(i32),
  },
  322: { player_num: i8, players_info: list({ player_num_1: i8, info: list({ site: i8, jifen: i32 }) }) },
  330: { site: i8, shengYuNum: i8, shengYuArr: list({ val: i8, falg: i8, num: i8 }) },
  331: {
    gamid: i32,
    DeskId: i64,
    Num: i8,
    palyer_arr: list({ Site: i8, xUid: i32, xRid: i32, oldUid: i32, oldRid: i32 }),
  },
  390: { paiNum: i8, playerArr: list({ paiNum: i8, paiArr: list({ paiVal: i8, flag: i8 }) }) },
  502: { overtype: i8, currJu: i8, maxJu: i8 },
  503: {
    ...guandanMsg.layouts[503],
    playerArr: list({ pSite: i8, jifen: i64, state: i8, handNum: i8, showNum: i8, showArr: list(CARD) }),
  },
});

/** Requests that players send in addition to plays. */
export const requests = {
  303: { site: i8, opt: i8 },
  305: { site: i8, pai1: i8, pai2: i8, pai3: i8 },
  306: { over: i8 },
};
