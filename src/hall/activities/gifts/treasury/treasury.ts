import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';

/** How a new offer is had, as the server counts it. */
export const Refresh = { FREE: 1, ADVERT: 2, ITEM: 3 } as const;
export type Refresh = (typeof Refresh)[keyof typeof Refresh];

/** Three numbers each: free, for an advertisement, for an item. */
export interface TreasuryData {
  cur_shop: number;
  /** Of the list price, in thousandths. */
  cur_discount: number;
  limit_buy_times: number;
  buy_times: number;
  refresh_times: readonly number[];
  total_refresh_times: readonly number[];
  cost_item: readonly [item: number, count: number];
}

export const purchasesLeft = ({ limit_buy_times, buy_times }: TreasuryData): number =>
  Math.max(0, limit_buy_times - buy_times);

const isRefreshLeft = ({ refresh_times, total_refresh_times }: TreasuryData, kind: Refresh): boolean =>
  (refresh_times[kind - 1] ?? 0) < (total_refresh_times[kind - 1] ?? 0);

/** The ways to a new offer that are shown: others only when there is no free one. */
export function refreshesOf(data: TreasuryData): Refresh[] {
  if (!purchasesLeft(data)) return [];
  const left = Object.values(Refresh).filter((kind) => isRefreshLeft(data, kind));
  return left.includes(Refresh.FREE) ? [Refresh.FREE] : left;
}

/** What the goods bring with the discount. */
export const coinsOf = (count: number, { cur_discount }: TreasuryData): number =>
  Math.round((count * 1000) / cur_discount);

/** The price without the discount: whole yuan, or diamonds. */
export function listPrice(price: number, currency: number, { cur_discount }: TreasuryData): number {
  const unit = currency === ShopCurrency.money ? 100 : 1;
  return unit * Math.floor((price * 1000) / (unit * cur_discount));
}
