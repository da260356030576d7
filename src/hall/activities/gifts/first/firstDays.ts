import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';

/** Of the gift that is opened once and then brings something every day. */
export interface FirstDays {
  activity_title?: string;
  /** The goods that open it. */
  special: number;
  take_special?: number;
  /** 1: it is opened by going elsewhere; 2: by its goods, a share or an advertisement. */
  join_method: number;
  share?: number;
  see_sd?: number;
  activate: number;
  /** By day: 0 not yet, 1 can be taken, 2 taken. */
  take_day: Record<string, number>;
  reward: Record<string, { id: number; num: number; day_title?: string }[]>;
  goto?: number;
}

/** Ways to open it; several may stand beside each other. */
export type Opening = 'share' | 'advert' | 'goto' | 'free' | 'buy';

export function openings({ activate, join_method, share, see_sd }: FirstDays, currency?: number): Opening[] {
  if (activate) return [];
  if (join_method === 1) return ['goto'];
  const earned: Opening[] = [
    ...(share === 1 ? (['share'] as const) : []),
    ...(see_sd === 1 ? (['advert'] as const) : []),
  ];
  return earned.length ? earned : [currency === ShopCurrency.free ? 'free' : 'buy'];
}

/** The days in their order, each with how it stands. */
export const daysOf = ({ take_day, reward }: FirstDays) =>
  Object.keys(reward)
    .map(Number)
    .sort((one, other) => one - other)
    .map((day) => ({ day, state: take_day[day] ?? 0, props: reward[day]! }));

export const propsOf = (reward: FirstDays['reward'][string] = []): Prop[] =>
  reward.map(({ id: prop_id, num: prop_num }) => ({ prop_id, prop_num }));

/** The first day that can be taken now. */
export const dayToTake = (data: FirstDays): number =>
  data.activate ? (daysOf(data).find(({ state }) => state === 1)?.day ?? 0) : 0;
