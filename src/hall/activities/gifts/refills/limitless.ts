import type { Prop } from '../../../../core/wire/Prop.ts';

/** A refill: goods that top up the player's balance whenever it is low, in rooms of one level. */
export interface Refill {
  level: number;
  shop_id: number;
  /** The refill is offered when the player has at most `trigger_num` of the item `trigger`. */
  trigger: number[];
  trigger_num: number[];
  /** The item that is topped up, and the amount that it is topped up to. */
  prop: Prop[];
  /** For how many seconds after the purchase the refill tops up the player's balance. */
  time: number;
  supply_num: number;
  free_double_num: number;
}

export interface LimitlessData {
  enjoy_arr: Refill[];
  /** The refills that the player has bought, and how many times each has topped up the balance. */
  enjoy_data: { shop_id: number; buy_time: number; use_count?: number }[];
  /** The items with which the server has just topped up the player's balance. */
  add_prop: Prop[];
}

/** Returns the refill that the player has bought for rooms of that level, even if it is used up. */
export function purchasedRefill({ enjoy_arr, enjoy_data }: LimitlessData, level: number) {
  const levelOf = (goodsId: number) => enjoy_arr.find(({ shop_id }) => shop_id === goodsId)?.level;
  return enjoy_data.find(({ shop_id }) => levelOf(shop_id) === level);
}

/**
 * Returns how long the player's refill for rooms of that level still tops up a low balance: `end` is a timestamp in
 * seconds, and `count` the number of times left. Both are 0 if the player has no usable refill.
 */
export function remainingRefill(data: LimitlessData, level: number, now: number): { end: number; count: number } {
  const none = { end: 0, count: 0 };
  const purchase = purchasedRefill(data, level);
  const refill = data.enjoy_arr.find((one) => one.level === level);
  if (!purchase || !refill) return none;

  const { time: duration, supply_num: totalUses } = refill;
  const end = purchase.buy_time + duration;
  const count = totalUses - (purchase.use_count ?? 0);
  const isUsable = end > now && count > 0;

  return isUsable ? { end, count } : none;
}

/**
 * Whether the player's balance is low enough to offer them the refill for rooms of that level and currency. Also true if
 * there is no such refill.
 */
export function needsRefill(
  { enjoy_arr }: LimitlessData,
  level: number,
  { item, balance }: { item: number; balance: number },
): boolean {
  const refill = enjoy_arr.find((one) => one.level === level && one.trigger[0] === item);
  return !refill || balance <= refill.trigger_num[0]!;
}

/** Formats a duration as "1小时1分钟1秒", without the parts that are 0. Days are counted as hours. */
export function durationText(seconds: number): string {
  const parts = [
    { count: Math.floor(seconds / 3600), unit: '小时' },
    { count: Math.floor((seconds % 3600) / 60), unit: '分钟' },
    { count: seconds % 60, unit: '秒' },
  ];

  return parts
    .filter(({ count }) => count)
    .map(({ count, unit }) => count + unit)
    .join('');
}

/** Formats a duration in its largest unit, hours at most. */
export function shortDurationText(seconds: number): string {
  if (seconds >= 3600) return `${Math.floor(seconds / 3600)}小时`;
  if (seconds >= 60) return `${Math.floor(seconds / 60)}分钟`;
  return `${Math.max(0, Math.floor(seconds))}秒`;
}
