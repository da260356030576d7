import type { ShopEntry } from '../../../../services/shop/shopTypes.ts';

const PERIODS = ['', '今日', '本周', '本月'];

/** How many more can be had, in the period of the goods; empty without a limit. */
export function leftText({ total_buy_count: most, current_buy_count: had }: ShopEntry, period = -1): string {
  const words = PERIODS[period];
  return most > 0 && words !== undefined ? `${words}可买<color=#F9DB4A>${Math.max(most - had, 0)}</color>次` : '';
}
