import { GameModel } from '../model/GameModel.ts';
import { CARD_FACTORS, CARD_SHARES, E_ITEM_TYPE, E_TIME_TYPE, itemConfig, USE_TYPE } from '../model/itemConfig.ts';
import type { Goods } from '../model/RoleData.ts';
import { KIND_NAMES } from './kinds.ts';

const { BAO_JI, JIAN_MIAN, JIA_BEI, PO_FAN } = E_ITEM_TYPE;
const [HOUR, DAY, YEAR] = [3600, 24 * 3600, 365 * 24 * 3600];

function timeLeftText(seconds: number): string {
  if (seconds < 1) return '剩余天数：0天';
  if (seconds >= YEAR) return `剩余年数：${Math.floor(seconds / YEAR)}年`;
  if (seconds >= DAY) return `剩余天数：${Math.floor(seconds / DAY)}天`;
  return seconds >= HOUR ? `剩余小时：${Math.floor(seconds / HOUR)}小时` : '不足1小时';
}

/** The title of an offer, based on the first item in it. */
export function titleOf({ id, num }: Goods): string {
  const { timeType, useType, type = 0 } = itemConfig[id] ?? {};
  if (timeType === E_TIME_TYPE.PERMANENT) return '终身无限';
  if (timeType === E_TIME_TYPE.THIRTY_DAYS) return `${num}天无限`;
  return useType === USE_TYPE.payment ? `${num}次${KIND_NAMES[type]}` : `${num}局无限`;
}

/** The strength of a card's effect, as shown on its picture. */
export function strengthOf(id: number): string {
  const { type = 0, level = 0 } = itemConfig[id] ?? {};
  if (type === BAO_JI || type === JIAN_MIAN) return `${100 * CARD_SHARES[level]!}%`;
  return type === JIA_BEI || type === PO_FAN ? `x${CARD_FACTORS[level]}` : '';
}

/** Describes how many of an item the player has, how long it lasts, or that it never runs out. `now` is in seconds. */
export function heldText(id: number, now: number): string {
  const ownedItem = GameModel.role.getBackpackInfoByID([id]).get(id);
  const timeType = itemConfig[id]?.timeType;
  if (timeType === E_TIME_TYPE.NUMBER) return `剩余：${ownedItem?.num ?? 0}/次`;
  if (timeType === E_TIME_TYPE.PERMANENT) return '终身免费无限使用';
  return timeLeftText(ownedItem ? ownedItem.endtime - now : 0);
}

/** Explains what each kind of card does. */
export const CARD_RULES_TEXT = [
  '暴击卡：每次胡牌赢得松晶时，额外再得一份加成。',
  '减免卡：每次被胡牌付出松晶时，减免其中的一部分。',
  '加倍卡：胡牌时底分翻倍，输牌不受影响。初级2倍，高级8倍，至尊32倍。',
  '破番卡：胡牌时突破房间最大番数。初级2倍，高级8倍，至尊32倍。',
  '同类卡同时拥有多张时，优先使用加成更高的一张。',
].join('|O_o|');
