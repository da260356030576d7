import { D, rowsOf } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { formatDate } from '../../core/tools/times.ts';
import type { HandResult } from '../../core/wire/hall/coinRooms.ts';
import type { HallContent } from '../../core/wire/hallMessages.ts';
import { clamp } from '../../engine/math.ts';
import { TownItemID } from '../../hall/town/rules/kinds.ts';

/** Experience and items that the player has gained with a hand in a coin room. */
export interface HandProfit {
  isWin: boolean;
  exp: string;
  prop_count: number;
  /** Address of the picture for an item that the player has gained. */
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
 * Records the experience and the items for their town that the player has gained with a hand. They are summed up when
 * the player leaves the table.
 */
export function recordHandProfit(gain: Gain, isWin: boolean, reward: HallContent<'townItemWon'> | null = null): void {
  storeExperience(gain);

  const room = D.roomRule[globalData.goldSiteID];
  const hand: HandProfit = {
    isWin,
    exp: String(gain.account_exp ?? 0),
    ...wonItemOf(reward),
    gameName: room?.rulename ?? '',
    roomName: room?.roomname ?? '',
    time: formatDate('yyyy-MM-dd hh:mm', globalData.getServerTime()),
  };

  globalData.gold_profit_recordList.push(hand);
}

/**
 * Adds an item for the player's town to the hand that was recorded last. Needed if the server reports the item only
 * after the hand has been recorded.
 */
export function addTownItemToLastHand(reward: HallContent<'townItemWon'>): void {
  const lastHand: HandProfit | undefined = globalData.gold_profit_recordList.at(-1);
  if (lastHand) Object.assign(lastHand, wonItemOf(reward));
}

/**
 * Stores the player's experience and level after this hand. After the first hand since the player sat down, also stores
 * the experience and level they had before it.
 */
function storeExperience(gain: Gain): void {
  const { account_exp: gainedExp = 0, final_account_exp: totalExp = 0, final_account_level: level = 1 } = gain;
  const isFirstHand = globalData.gold_profit_initLevel < 0;
  if (isFirstHand) {
    const expBefore = totalExp - gainedExp;
    globalData.store({ gold_profit_initLevel: levelForExp(expBefore), gold_profit_initExp: expBefore });
  }

  globalData.store({ gold_profit_nowLevel: level, gold_profit_nowExp: totalExp });
}

function wonItemOf(reward: HallContent<'townItemWon'> | null): Pick<HandProfit, 'prop_count' | 'prop_icon'> {
  const row = reward && D.itemList[TOWN_ITEMS[reward.type] ?? 0];
  return { prop_count: row ? reward.num : 0, prop_icon: row?.itemIcon ?? '' };
}

function levelForExp(exp: number): number {
  return rowsOf(D.accountLevel).findLast((row) => (row.exp ?? 0) <= exp)?.level ?? 1;
}

/**
 * Returns the experience at which an account level begins, and how much more the next level needs. Null at the highest
 * level.
 */
export function expRangeOf(level: number): { base: number; need: number } | null {
  const nextLevelExp = D.accountLevel[level + 1]?.exp;
  if (nextLevelExp === undefined) return null;
  const base = D.accountLevel[level]?.exp ?? 0;
  return { base, need: nextLevelExp - base };
}

/**
 * Returns how far the experience bar is filled on each level, from `level` up to the level that the player reaches with
 * `exp`. Completed levels have the value 1. The highest level has no bar.
 */
export function levelBarFills(exp: number, level: number): number[] {
  const range = expRangeOf(level);
  if (!range) return [];

  const isBeyondLevel = exp > range.base + range.need;
  if (isBeyondLevel) return [1, ...levelBarFills(exp, level + 1)];

  return [clamp((exp - range.base) / range.need, 0, 1)];
}
