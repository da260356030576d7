import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';

/** The details of a gift that is activated once and then gives a reward every day. */
export interface FirstDays {
  activity_title?: string;
  /** The goods that activate it. */
  special: number;
  take_special?: number;
  /**
   * 1: activated by going to another window; any other value: by buying or taking its goods, sharing or watching an
   * advertisement.
   */
  join_method: number;
  share?: number;
  see_sd?: number;
  activate: number;
  /** The state of each day: 0 not available yet, 1 can be claimed, 2 claimed. */
  take_day: Record<string, number>;
  reward: Record<string, { id: number; num: number; day_title?: string }[]>;
  goto?: number;
}

/** Ways to activate the gift. Several may be offered at the same time. */
export type ActivationWay = 'share' | 'advert' | 'goto' | 'free' | 'buy';

export function activationWays(
  { activate, join_method, share, see_sd }: FirstDays,
  currency?: number,
): ActivationWay[] {
  if (activate) return [];
  if (join_method === 1) return ['goto'];
  const freeWays: ActivationWay[] = [
    ...(share === 1 ? (['share'] as const) : []),
    ...(see_sd === 1 ? (['advert'] as const) : []),
  ];
  return freeWays.length ? freeWays : [currency === ShopCurrency.free ? 'free' : 'buy'];
}

/** Returns the days in order, each with its state and rewards. */
export const daysOf = ({ take_day, reward }: FirstDays) =>
  Object.keys(reward)
    .map(Number)
    .sort((one, other) => one - other)
    .map((day) => ({ day, state: take_day[day] ?? 0, props: reward[day]! }));

export const propsOf = (reward: FirstDays['reward'][string] = []): Prop[] =>
  reward.map(({ id: prop_id, num: prop_num }) => ({ prop_id, prop_num }));

/** Returns the first day whose reward can be claimed now, or 0. */
export const claimableDay = (data: FirstDays): number =>
  data.activate ? (daysOf(data).find(({ state }) => state === 1)?.day ?? 0) : 0;
