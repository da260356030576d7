import { globalData } from '../../../../core/state/GlobalData.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import { COINS } from '../../../../services/player/items.ts';

/** What fills the balance up again and again, for rooms of a level. */
export interface Refill {
  level: number;
  shop_id: number;
  /** Of which item the player has to have less than so many. */
  trigger: number[];
  trigger_num: number[];
  /** Up to how many of what. */
  prop: Prop[];
  /** Seconds. */
  time: number;
  supply_num: number;
  free_double_num: number;
}

export interface LimitlessData {
  enjoy_arr: Refill[];
  /** What the player has bought. */
  enjoy_data: { shop_id: number; buy_time: number; use_count?: number }[];
  /** Given to him just now. */
  add_prop: Prop[];
}

/** The player's own refill for that level, though it may be used up. */
export function ownRefill({ enjoy_arr, enjoy_data }: LimitlessData, level: number) {
  const levelOf = (goodsId: number) => enjoy_arr.find(({ shop_id }) => shop_id === goodsId)?.level;
  return enjoy_data.find(({ shop_id }) => levelOf(shop_id) === level);
}

/** Until when it helps, and how often; both 0 without one, or when it is used up. */
export function refillLeft(data: LimitlessData, level: number, now: number): { end: number; count: number } {
  const record = ownRefill(data, level);
  const refill = data.enjoy_arr.find((one) => one.level === level);
  const end = record && refill ? record.buy_time + refill.time : 0;
  const count = record && refill ? refill.supply_num - (record.use_count ?? 0) : 0;
  return end > now && count > 0 ? { end, count } : { end: 0, count: 0 };
}

/** Whether the balance is so low that the refill for that level is offered. */
export function isShort({ enjoy_arr }: LimitlessData, level: number, isSecond: boolean, balance: number): boolean {
  const item = isSecond ? globalData.secondGoldID : COINS;
  const refill = enjoy_arr.find((one) => one.level === level && one.trigger[0] === item);
  return !refill || balance <= refill.trigger_num[0]!;
}

/** "1小时1分钟1秒", without the parts that are 0. Days count as hours. */
export function spanText(seconds: number): string {
  const parts = [
    [Math.floor(seconds / 3600), '小时'],
    [Math.floor((seconds % 3600) / 60), '分钟'],
    [seconds % 60, '秒'],
  ] as const;
  return parts.map(([count, unit]) => (count ? count + unit : '')).join('');
}

/** The largest unit of what is left, from hours down. */
export function shortSpan(seconds: number): string {
  if (seconds >= 3600) return `${Math.floor(seconds / 3600)}小时`;
  return seconds >= 60 ? `${Math.floor(seconds / 60)}分钟` : `${Math.max(0, Math.floor(seconds))}秒`;
}
