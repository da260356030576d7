import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, YING_GANG, JING_GANG, OPT_HU, OPT_GUO } = Opt_Enum_MJ;

/** The battle rooms' numbers for a player's moves. */
export const MOVE = { pass: 1, discard: 2, pung: 4, kong: 5, win: 12 } as const;

/** Converts the table's code of a move to the battle rooms' number. */
export const MOVE_BY_CODE: Record<number, number | undefined> = {
  [OPT_GUO]: MOVE.pass,
  [OPT_CHU_PAI]: MOVE.discard,
  [OPT_PENG]: MOVE.pung,
  [OPT_MGANG]: MOVE.kong,
  [OPT_AGANG]: MOVE.kong,
  [OPT_BGANG]: MOVE.kong,
  [YING_GANG]: MOVE.kong,
  [JING_GANG]: MOVE.kong,
  [OPT_HU]: MOVE.win,
};

/** The battle rooms' numbers for the kinds of kongs. */
export const KONG = { added: 6, concealed: 7, claimed: 8 } as const;
/** Converts the battle rooms' number of a kong to the table's code. */
export const KONG_CODES: Record<number, number | undefined> = {
  [KONG.added]: OPT_BGANG,
  [KONG.concealed]: OPT_AGANG,
  [KONG.claimed]: OPT_MGANG,
};
/** Converts the table's code of a kong to the battle rooms' number. */
export const KONG_TYPES: Record<number, number | undefined> = {
  [OPT_BGANG]: KONG.added,
  [OPT_AGANG]: KONG.concealed,
  [OPT_MGANG]: KONG.claimed,
};

/** Values of `isentrust` and `entrust`: whether a player has auto-play. */
export const AUTO_PLAY = { off: 0, on: 2 } as const;

/** Why a player is paid, by the server's number (`ioType`). */
export const PAYMENT_REASONS = [
  '',
  '花猪',
  '查大叫',
  '退税',
  '自摸',
  '胡',
  '下雨',
  '下雨',
  '刮风',
  '呼叫转移',
  '首次听牌500',
  '扎鸟',
];
/** Payments for reasons up to this number are made when the wall is empty. */
export const LAST_SETTLED = 3;

/** The table's number for the red dragon, which is wild in the battle rooms. */
export const RED_DRAGON = 5;
