import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, YING_GANG, JING_GANG, OPT_HU, OPT_GUO } = Opt_Enum_MJ;

/** The moves of a player, as the battle rooms number them. */
export const MOVE = { pass: 1, discard: 2, pung: 4, kong: 5, win: 12 } as const;

/** For the table's code of each move, the number that the battle rooms' server uses. */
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

/** Kinds of kongs, as the battle rooms number them. */
export const KONG = { added: 6, concealed: 7, claimed: 8 } as const;
/** For each kind of kong in the battle rooms, the code that the table uses. */
export const KONG_CODES: Record<number, number | undefined> = {
  [KONG.added]: OPT_BGANG,
  [KONG.concealed]: OPT_AGANG,
  [KONG.claimed]: OPT_MGANG,
};
/** For the table's code of each kong, its kind in the battle rooms. */
export const KONG_TYPES: Record<number, number | undefined> = {
  [OPT_BGANG]: KONG.added,
  [OPT_AGANG]: KONG.concealed,
  [OPT_MGANG]: KONG.claimed,
};

/** Values of `isentrust` and `entrust`: whether a player has auto-play. */
export const AUTO_PLAY = { off: 0, on: 2 } as const;

/** The reasons for payments, by number. The first three are settled when the wall is empty. */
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
/** The last of the reasons that are settled when the wall is empty. */
export const LAST_SETTLED = 3;

/** The red dragon, which is wild at these tables. */
export const RED_DRAGON = 5;
