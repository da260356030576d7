import { D, rowsOf } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { formatDate } from '../../core/tools/times.ts';
import type { HandResult } from '../../core/wire/hall/coinRooms.ts';
import type { HallContent } from '../../core/wire/hallMessages.ts';
import { TownItemID } from '../../hall/town/rules/kinds.ts';

/** What a hand in a coin room has brought in addition to coins. */
export interface HandProfit {
  isWin: boolean;
  /** Gained experience. */
  exp: string;
  prop_count: number;
  /** Address of the item's picture. */
  prop_icon: string;
  gameName: string;
  roomName: string;
  time: string;
}

type Gain = Pick<HandResult['players'][number], 'account_exp' | 'final_account_exp' | 'final_account_level'>;

const { TownItem_Chuizi, TownItem_TuxiCard, TownItem_AttCard, TownItem_Key } = TownItemID;
/** Items that a hand can win for the player's town, by the `type` in the message. */
const TOWN_ITEMS = [TownItem_Chuizi, TownItem_TuxiCard, TownItem_AttCard, TownItem_Key];

/**
 * Records the experience from the player's row in a settlement, and the items won for their town, for the summary of
 * this stay.
 */
export function recordHandProfit(gain: Gain, isWin: boolean, reward: HallContent<'townItemWon'> | null = null): void {
  const { account_exp = 0, final_account_exp = 0, final_account_level = 1 } = gain;
  const expBefore = final_account_exp - account_exp;
  if (globalData.gold_profit_initLevel < 0) {
    globalData.gold_profit_initLevel = levelForExp(expBefore);
    globalData.gold_profit_initExp = expBefore;
  }
  globalData.gold_profit_nowExp = final_account_exp;
  globalData.gold_profit_nowLevel = final_account_level;
  const { rulename: gameName = '', roomname: roomName = '' } = (D.roomRule[globalData.goldSiteID] ?? {}) as {
    rulename?: string;
    roomname?: string;
  };
  const time = formatDate('yyyy-MM-dd hh:mm', globalData.getServerTime());
  const prop = wonItemOf(reward);
  const hand: HandProfit = { isWin, exp: String(account_exp), ...prop, gameName, roomName, time };
  globalData.gold_profit_recordList.push(hand);
  globalData.gold_profit_propList.push(prop);
}

function wonItemOf(reward: HallContent<'townItemWon'> | null): Pick<HandProfit, 'prop_count' | 'prop_icon'> {
  const row = reward && D.itemList[TOWN_ITEMS[reward.type] ?? 0];
  return { prop_count: row ? reward.num : 0, prop_icon: row?.itemIcon ?? '' };
}

function levelForExp(exp: number): number {
  return rowsOf(D.accountLevel).findLast((row) => (row.exp ?? 0) <= exp)?.level ?? 1;
}

/** The experience at which this level begins, and how much more the next one needs. Null at the highest level. */
export function expRangeOf(level: number): { base: number; need: number } | null {
  const next = D.accountLevel[level + 1]?.exp;
  const base = D.accountLevel[level]?.exp ?? 0;
  return next === undefined ? null : { base, need: next - base };
}

/** Returns how full the bar gets on each level that the player passes, from `level` up to this experience. */
export function levelBarFills(exp: number, level: number): number[] {
  const stage = expRangeOf(level);
  if (!stage) return [];
  const part = Math.min(Math.max((exp - stage.base) / stage.need, 0), 1);
  return exp > stage.base + stage.need ? [part, ...levelBarFills(exp, level + 1)] : [part];
}
