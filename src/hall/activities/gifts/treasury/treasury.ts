import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';

/** How the player gets a new offer of discounted coins, as numbered by the server. */
export const Refresh = { FREE: 1, ADVERT: 2, ITEM: 3 } as const;
export type Refresh = (typeof Refresh)[keyof typeof Refresh];

/**
 * `refresh_times` and `total_refresh_times` each contain three counts: free refreshes, refreshes for an advertisement,
 * and refreshes for an item.
 */
export interface TreasuryData {
  cur_shop: number;
  /** The current price as a part of the list price, in thousandths. */
  cur_discount: number;
  limit_buy_times: number;
  buy_times: number;
  refresh_times: readonly number[];
  total_refresh_times: readonly number[];
  cost_item: readonly [item: number, count: number];
}

export const purchasesLeft = ({ limit_buy_times, buy_times }: TreasuryData): number =>
  Math.max(0, limit_buy_times - buy_times);

const hasRefreshLeft = ({ refresh_times, total_refresh_times }: TreasuryData, kind: Refresh): boolean =>
  (refresh_times[kind - 1] ?? 0) < (total_refresh_times[kind - 1] ?? 0);

/** Returns which ways to refresh the offer are shown. While a free refresh is left, it is the only one. */
export function availableRefreshes(data: TreasuryData): Refresh[] {
  if (!purchasesLeft(data)) return [];
  const kindsLeft = Object.values(Refresh).filter((kind) => hasRefreshLeft(data, kind));
  return kindsLeft.includes(Refresh.FREE) ? [Refresh.FREE] : kindsLeft;
}

/** Returns how many coins the goods give with the discount. */
export const coinsWithDiscount = (count: number, { cur_discount }: TreasuryData): number =>
  Math.round((count * 1000) / cur_discount);

/** Returns the price without the discount, rounded down to whole yuan or diamonds. */
export function listPrice(price: number, currency: number, { cur_discount }: TreasuryData): number {
  const unit = currency === ShopCurrency.money ? 100 : 1;
  return unit * Math.floor((price * 1000) / (unit * cur_discount));
}
