/** Kinds of items. The battle rooms sell those of the kinds 1 to 4 as cards. */
export const E_ITEM_TYPE = {
  NONE: 0,
  /** Item that reduces losses. */
  JIAN_MIAN: 1,
  /** Item that raises wins. */
  BAO_JI: 2,
  /** Item that multiplies the stake of a win. */
  JIA_BEI: 3,
  /** Item that raises the room's payout cap. */
  PO_FAN: 4,
  /** Item that covers a loss completely. */
  BAO_PEI: 5,
  /** Item that multiplies a win. */
  BAO_JI_COUNT: 6,
} as const;

/** How long an item lasts: until it is used up, for thirty days, or permanently. */
export const E_TIME_TYPE = { NUMBER: 0, THIRTY_DAYS: 1, PERMANENT: 2 } as const;

/** When an item is used up: with each win or loss, or with each hand. */
export const USE_TYPE = { payment: 1, hand: 2 } as const;

interface BattleItem {
  title: string;
  icon: string;
  timeType: number;
  /** When the item is used up, one of `USE_TYPE`. */
  useType: number;
  /** The kind of item, one of `E_ITEM_TYPE`. */
  type: number;
  /** The item's level, which decides how strong its effect is; 0 for items without one. */
  level: number;
  itemDes: string;
}

const { NONE, JIAN_MIAN, BAO_JI, JIA_BEI, PO_FAN, BAO_PEI, BAO_JI_COUNT } = E_ITEM_TYPE;
const { NUMBER, THIRTY_DAYS, PERMANENT } = E_TIME_TYPE;

function item(
  title: string,
  icon: string,
  timeType: number,
  useType: number,
  type: number,
  level: number,
  itemDes: string,
): BattleItem {
  return { title, icon, timeType, useType, type, level, itemDes };
}

/**
 * The factor of a card by its level; level 0 is no card. Doubling cards multiply the stake of a win, and breaking cards
 * the room's payout cap.
 */
export const CARD_FACTORS = [1, 2, 8, 32];
/**
 * The share of an amount by the level of a card; level 0 is no card. One kind of card adds this share to a win, and
 * another kind takes it off a loss.
 */
export const CARD_SHARES = [0, 0.3, 0.5];
/**
 * The level of a doubling card, which multiplies the stake, by the code that the server sends for it. Level 0 is no
 * card.
 */
export const ITEM_JB_LEVEL = [0, 0, 1, 2, 3];
/**
 * The level of a breaking card, which raises the payout cap, by the code that the server sends for it. Level 0 is no
 * card.
 */
export const ITEM_PF_LEVEL = [0, 0, 2, 1, 3];

/** The item id of the battle rooms' coins. */
export const SONG_JING = 100000;
/** With either of these two items, the player can start every hand with three dragons. */
export const OPENING_CARDS: readonly number[] = [100129, 100130];

// biome-ignore format: a table
export const itemConfig: Readonly<Record<number, BattleItem | undefined>> = {
  100129: item('终身开局福卡', 'ico_item_126', PERMANENT, 2, NONE, 0, '免费使用所有场次红中开局'),
  100130: item('开局福卡', 'ico_item_126', THIRTY_DAYS, 2, NONE, 0, '免费使用所有场次红中开局'),
  100131: item('无限包赔', 'jn_icon_jsbp', NUMBER, 1, BAO_PEI, 1, ''),
  100132: item('六倍暴击', 'jn_icon_jsbj', NUMBER, 1, BAO_JI_COUNT, 5, ''),
  100133: item('五倍暴击', 'jn_icon_jsbj', NUMBER, 1, BAO_JI_COUNT, 4, ''),
  100134: item('四倍暴击', 'jn_icon_jsbj', NUMBER, 1, BAO_JI_COUNT, 3, ''),
  100135: item('三倍暴击', 'jn_icon_jsbj', NUMBER, 1, BAO_JI_COUNT, 2, ''),
  100136: item('双倍暴击', 'jn_icon_jsbj', NUMBER, 1, BAO_JI_COUNT, 1, ''),
  100301: item('初级暴击卡', 'ico_djsq_bjlv', NUMBER, 1, BAO_JI, 1, '胡牌时，松晶加成30%'),
  100302: item('高级暴击卡', 'ico_djsq_bjl', NUMBER, 2, BAO_JI, 2, '胡牌时，松晶加成50%'),
  100303: item('30天高级暴击卡', 'ico_djsq_bjz', THIRTY_DAYS, 2, BAO_JI, 2, '胡牌时，松晶加成50%'),
  100304: item('终身高级暴击卡', 'ico_djsq_bjh', PERMANENT, 2, BAO_JI, 2, '胡牌时，松晶加成50%'),
  100305: item('初级减免卡', 'ico_djsq_jmlv', NUMBER, 1, JIAN_MIAN, 1, '被胡牌时，松晶减免30%1次'),
  100306: item('高级减免卡', 'ico_djsq_jmla', NUMBER, 2, JIAN_MIAN, 2, '被胡牌时，松晶减免50%1局'),
  100307: item('30天高级减免卡', 'ico_djsq_jmz', THIRTY_DAYS, 1, JIAN_MIAN, 2, '松晶减免50%'),
  100308: item('终身高级减免卡', 'ico_djsq_jmh', PERMANENT, 1, JIAN_MIAN, 2, '松晶减免50%'),
  100401: item('初级加倍卡', 'ico_djsq_jbl', NUMBER, 2, JIA_BEI, 1, '胡牌时，底分x2倍'),
  100402: item('高级加倍卡', 'ico_djsq_jbz', NUMBER, 2, JIA_BEI, 2, '胡牌时，底分x8倍'),
  100403: item('30天高级加倍卡', 'ico_djsq_jbz', THIRTY_DAYS, 2, JIA_BEI, 2, '胡牌时，底分x8倍'),
  100404: item('终身高级加倍卡', 'ico_djsq_jbz', PERMANENT, 2, JIA_BEI, 2, '胡牌时，底分x8倍'),
  100405: item('至尊加倍卡', 'ico_djsq_jbh', NUMBER, 2, JIA_BEI, 3, '胡牌时，底分x32倍'),
  100406: item('30天至尊加倍卡', 'ico_djsq_jbh', THIRTY_DAYS, 2, JIA_BEI, 3, '胡牌时，底分x32倍'),
  100407: item('终身至尊加倍卡', 'ico_djsq_jbh', PERMANENT, 2, JIA_BEI, 3, '胡牌时，底分x32倍'),
  100408: item('初级破番卡', 'ico_djsq_pflv', NUMBER, 2, PO_FAN, 1, '胡牌时，突破自身携带松晶2倍，房间最大番数x2倍'),
  100409: item('高级破番卡', 'ico_djsq_pfl', NUMBER, 2, PO_FAN, 2, '胡牌时，突破自身携带松晶8倍，房间最大番数x8倍'),
  100410: item('30天高级破番卡', 'ico_djsq_pfl', THIRTY_DAYS, 2, PO_FAN, 2, '胡牌时，突破自身携带松晶8倍，房间最大番数x8倍'),
  100411: item('终身高级破番卡', 'ico_djsq_pfl', PERMANENT, 2, PO_FAN, 2, '胡牌时，突破自身携带松晶8倍，房间最大番数x8倍'),
  100412: item('至尊破番卡', 'ico_djsq_pfz', NUMBER, 2, PO_FAN, 3, '胡牌时，突破自身携带松晶32倍，房间最大番数x32倍'),
  100413: item('30天至尊破番卡', 'ico_djsq_pfz', THIRTY_DAYS, 2, PO_FAN, 3, '胡牌时，突破自身携带松晶32倍，房间最大番数x32倍'),
  100414: item('终身至尊破番卡', 'ico_djsq_pfz', PERMANENT, 2, PO_FAN, 3, '胡牌时，突破自身携带松晶32倍，房间最大番数x32倍'),
};
